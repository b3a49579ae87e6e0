// A disc of samples as wide as the lens makes it. Samples that are sharper than their distance stay out. The result's last part tells how much
// of the disc covers an earlier camera's picture.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
//#lens

float blurAt(ivec2 aside) { return texelFetch(light, clamp(ivec2(gl_FragCoord.xy) + aside, ivec2(0), textureSize(light, 0) - 1), 0).a; }

void main()
{
    vec4 centre = texelFetch(light, ivec2(gl_FragCoord.xy), 0);
    float radius = max(centre.a, lens.z * 0.4) * 0.125; // blur is across, in whole pixels; this picture has a quarter of them
    float around = max(max(max(blurAt(ivec2(-1)), blurAt(ivec2(1))), max(blurAt(ivec2(-1, 1)), blurAt(ivec2(1, -1)))),
        max(max(blurAt(ivec2(-3)), blurAt(ivec2(3))), max(blurAt(ivec2(-3, 3)), blurAt(ivec2(3, -3)))));
    float total = clamp(centre.a, 0, 1), open = 0;
    vec3 sum = centre.rgb * total;
    vec2 size = 1 / vec2(textureSize(light, 0));
    int wanted = max(centre.a, around) > 0 ? 28 : 0; // a loop that isn't begun costs nothing
    for (int i = 0; i < wanted; i++)
    {
        float r = sqrt((i + 0.7) / 28) * radius, a = i * 2.39996;
        vec4 c = textureLod(light, uv + vec2(cos(a), sin(a)) * r * size, 0);
        float w = clamp(c.a * 0.125 - r + 1, 0, 1) * (centre.a < 0 ? smoothstep(0.7, 5.0, c.a) : clamp(c.a, 0, 1));
        sum += c.rgb * w;
        total += w;
        open += max(-c.a, 0);
    }
    float cover = centre.a < 0 ? min(total / 28, 1) : 1 - open / 28;
    result = total > 0.01 ? vec4(sum / total, 1) * cover : vec4(0); // nothing blurred around here
}
