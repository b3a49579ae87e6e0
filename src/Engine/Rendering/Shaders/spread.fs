// Makes a picture smaller and softer; the first time it keeps only what is brighter than the eye can bear.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
uniform vec4 step; // size of a source pixel, least light that glows

void main()
{
    vec3 c = vec3(0);
#ifdef FIRST
    for (int i = 0; i < 16; i++) // each look takes in four pixels: sixteen see all of the eight by eight that become one
    {
        vec3 seen = found(texture(light, uv + step.xy * vec2((i & 3) * 2 - 3, (i >> 2) * 2 - 3))).rgb;
        float strongest = max(seen.r, max(seen.g, seen.b));
        c += seen * (max(strongest - step.z, 0) / max(strongest, 0.001));
    }
    result = vec4(min(c / 16, 8), 1);
#else
    // Five by five pixels, weaker with the distance, or a lamp's glow is square. One look between two pixels takes in both.
    const float between = 1.2315, weight = 0.8722;
    for (int i = 0; i < 9; i++)
    {
        vec2 way = vec2(i % 3 - 1, i / 3 - 1);
        c += texture(light, uv + step.xy * way * between).rgb * pow(weight, dot(way, way));
    }
    result = vec4(c / ((1 + 2 * weight) * (1 + 2 * weight)), 1);
#endif
}
