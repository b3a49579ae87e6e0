// A disc of samples as wide as the lens makes it. Samples that are sharper than their distance stay out.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
//#lens

void main()
{
    vec4 centre = texelFetch(light, ivec2(gl_FragCoord.xy), 0);
    float radius = max(centre.a, lens.z * 0.4) * 0.125; // blur is across, in whole pixels; this picture has a quarter of them
    vec3 sum = centre.rgb * min(centre.a, 1);
    float total = min(centre.a, 1);
    vec2 size = 1 / vec2(textureSize(light, 0));
    int wanted = centre.a > 0 ? 28 : 0; // a loop that isn't begun costs nothing
    for (int i = 0; i < wanted; i++)
    {
        float r = sqrt((i + 0.7) / 28) * radius, a = i * 2.39996;
        vec4 c = textureLod(light, uv + vec2(cos(a), sin(a)) * r * size, 0);
        float w = clamp(c.a * 0.125 - r + 1, 0, 1) * min(c.a, 1);
        sum += c.rgb * w;
        total += w;
    }
    result = total > 0.01 ? vec4(sum / total, 1) : vec4(0); // nothing blurred around here
}
