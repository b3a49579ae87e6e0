// Lays the blurred picture over the sharp one, where things are out of focus.
in vec2 uv;
out vec4 result;
uniform sampler2D light, depth;
#ifdef OVER
uniform sampler2D before; // of an earlier camera; blurred edges let it through
#endif
//#lens

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    float d = texelFetch(depth, at, 0).r, blurred = smoothstep(0.7, 5.0, blurOf(d));
#ifdef OVER
    if (d == 1) blurred = 1;
#endif
    result = vec4(0);
    int wanted = blurred > 0 ? 1 : 0;
    for (int i = 0; i < wanted; i++) // skipped for whole groups of sharp pixels, as a mere condition isn't
    {
        vec4 c = textureLod(light, uv, 0);
#ifdef OVER
        result = vec4(c.rgb + texelFetch(before, at, 0).rgb * (1 - c.a), blurred);
#else
        result = vec4(c.rgb / max(c.a, 0.01), blurred * min(1, c.a));
#endif
    }
}
