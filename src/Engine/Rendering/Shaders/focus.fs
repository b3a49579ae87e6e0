// Lays the blurred picture over the sharp one, where things are out of focus.
in vec2 uv;
out vec4 result;
uniform sampler2D light, depth;
//#lens

void main()
{
    float blurred = smoothstep(0.7, 5.0, blurOf(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r));
    result = vec4(0);
    int wanted = blurred > 0 ? 1 : 0;
    for (int i = 0; i < wanted; i++) // skipped for whole groups of sharp pixels, as a mere condition isn't
    {
        vec4 c = textureLod(light, uv, 0);
        result = vec4(c.rgb / max(c.a, 0.01), blurred * min(1, c.a));
    }
}
