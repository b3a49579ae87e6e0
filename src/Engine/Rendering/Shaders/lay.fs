// Joins what was drawn with several samples to the picture that has one: whole pixels before the rest, so that nothing is drawn behind them; edges after it.
out vec4 result;
uniform sampler2DMS light, depth;
uniform float edges;

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    vec4 sum = texelFetch(light, at, 0) + texelFetch(light, at, 1) + texelFetch(light, at, 2) + texelFetch(light, at, 3);
    if (sum.a < 0.01 || (sum.a < 3.99 ? 1.0 : 0.0) != edges) discard;
    result = sum * 0.25;
    gl_FragDepth = min(min(texelFetch(depth, at, 0).r, texelFetch(depth, at, 1).r), min(texelFetch(depth, at, 2).r, texelFetch(depth, at, 3).r));
}
