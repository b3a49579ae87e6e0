// Resolves 4x MSAA in two draws: fully covered pixels first, so that their depth rejects what is behind, and partly covered ones last.
out vec4 result;
uniform sampler2DMS scene, depth;
uniform float edges;

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    vec4 sum = texelFetch(scene, at, 0) + texelFetch(scene, at, 1) + texelFetch(scene, at, 2) + texelFetch(scene, at, 3);
    if (sum.a < 0.01 || (sum.a < 3.99 ? 1.0 : 0.0) != edges) discard;
    result = sum * 0.25;
    gl_FragDepth = nearer(nearer(texelFetch(depth, at, 0).r, texelFetch(depth, at, 1).r), nearer(texelFetch(depth, at, 2).r, texelFetch(depth, at, 3).r));
}
