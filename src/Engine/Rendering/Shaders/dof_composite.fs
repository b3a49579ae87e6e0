// Blends the blurred image over the sharp one by circle of confusion.
in vec2 uv;
out vec4 result;
uniform sampler2D source, depth;
#ifdef OVERLAY
uniform sampler2D background; // the views below, which show through blurred edges
#endif
//#dof

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    float d = texelFetch(depth, at, 0).r, blurred = smoothstep(0.7, 5.0, circleOfConfusion(d));
#ifdef OVERLAY
    if (d == farDepth) blurred = 1;
#endif
    result = vec4(0);
    int taps = blurred > 0 ? 1 : 0;
    for (int i = 0; i < taps; i++) // software rendering skips an empty loop, but not a branch
    {
        vec4 c = textureLod(source, uv, 0);
#ifdef OVERLAY
        result = vec4(c.rgb + texelFetch(background, at, 0).rgb * (1 - c.a), blurred);
#else
        result = vec4(c.rgb / max(c.a, 0.01), blurred * min(1, c.a));
#endif
    }
}
