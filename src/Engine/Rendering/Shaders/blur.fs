// A disc of samples as wide as the lens makes it. Samples that are sharper than their distance stay out.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
//#lens

void main()
{
    vec4 centre = texture(light, uv);
    float radius = max(centre.a, lens.z * 0.4) * 0.5;
    float turn = 6.283 * fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584))));
    vec3 sum = centre.rgb * min(centre.a, 1);
    float total = min(centre.a, 1);
    for (int i = 0; i < 18; i++)
    {
        float r = sqrt((i + 0.6) / 18) * radius, a = turn + i * 2.39996;
        vec4 c = textureLod(light, uv + vec2(cos(a), sin(a)) * r * screen.zw, 0);
        float w = clamp(c.a * 0.5 - r + 1, 0, 1);
        sum += c.rgb * w;
        total += w;
    }
    result = total > 0.01 ? vec4(sum / total, 1) : vec4(0); // nothing blurred around here
}
