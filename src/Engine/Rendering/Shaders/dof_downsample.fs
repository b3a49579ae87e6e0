// Downsamples to quarter resolution, weighted by circle of confusion so that the sharp foreground doesn't bleed into the background. Alpha is the CoC, or -1
// where only the background view shows.
out vec4 result;
uniform sampler2D scene, depth;
//#dof

void main()
{
    ivec2 p = ivec2(gl_FragCoord.xy) * 4;
    vec4 sum = vec4(0);
    float total = 0, nearest = farDepth;
    for (int i = 0; i < 8; i++) // a checkerboard over the 4x4 texels
    {
        ivec2 at = min(p + ivec2((i & 1) * 2 + (i >> 1 & 1), i >> 1), textureSize(scene, 0) - 1);
        float d = texelFetch(depth, at, 0).r, blur = circleOfConfusion(d);
        nearest = nearer(nearest, d);
        sum += vec4(texelFetch(scene, at, 0).rgb, 1) * blur;
        total += blur;
    }
    result = total > 0 ? vec4(sum.rgb / total, total * 0.125) : vec4(0, 0, 0, nearest == farDepth ? -focus.w : 0.0);
}
