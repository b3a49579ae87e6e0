// Bokeh gather over a golden-angle disc. Samples whose CoC doesn't reach the centre are rejected. Alpha is the coverage over the background view.
in vec2 uv;
out vec4 result;
uniform sampler2D source;
//#dof

float cocAt(ivec2 offset) { return texelFetch(source, clamp(ivec2(gl_FragCoord.xy) + offset, ivec2(0), textureSize(source, 0) - 1), 0).a; }

void main()
{
    vec4 center = texelFetch(source, ivec2(gl_FragCoord.xy), 0);
    float radius = max(center.a, focus.z * 0.4) * 0.125; // CoC is a diameter at full resolution; this is a radius at quarter resolution
    float neighborCoc = max(max(max(cocAt(ivec2(-1)), cocAt(ivec2(1))), max(cocAt(ivec2(-1, 1)), cocAt(ivec2(1, -1)))),
        max(max(cocAt(ivec2(-3)), cocAt(ivec2(3))), max(cocAt(ivec2(-3, 3)), cocAt(ivec2(3, -3)))));
    float total = clamp(center.a, 0, 1), background = 0;
    vec3 sum = center.rgb * total;
    vec2 size = 1 / vec2(textureSize(source, 0));
    int taps = max(center.a, neighborCoc) > 0 ? 28 : 0; // software rendering skips an empty loop, but not a branch
    for (int i = 0; i < taps; i++)
    {
        float r = sqrt((i + 0.7) / 28) * radius, a = i * 2.39996;
        vec4 c = textureLod(source, uv + vec2(cos(a), sin(a)) * r * size, 0);
        float w = clamp(c.a * 0.125 - r + 1, 0, 1) * (center.a < 0 ? smoothstep(0.7, 5.0, c.a) : clamp(c.a, 0, 1));
        sum += c.rgb * w;
        total += w;
        background += max(-c.a, 0);
    }
    float coverage = center.a < 0 ? min(total / 28, 1) : 1 - background / 28;
    result = total > 0.01 ? vec4(sum / total, 1) * coverage : vec4(0); // nothing is blurred here
}
