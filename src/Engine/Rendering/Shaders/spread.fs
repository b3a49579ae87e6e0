// Makes a picture smaller and softer; the first time it keeps only what is brighter than the eye can bear.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
uniform vec4 step; // size of a source pixel, least light that glows

void main()
{
    vec3 c = vec3(0);
#ifdef FIRST
    for (int i = 0; i < 4; i++) // each look takes in four pixels: four see all of the four by four that become one
    {
        vec3 seen = found(texture(light, uv + step.xy * vec2((i & 1) * 2 - 1, (i >> 1) * 2 - 1))).rgb;
        float strongest = max(seen.r, max(seen.g, seen.b));
        c += seen * (max(strongest - step.z, 0) / max(strongest, 0.001));
    }
    result = vec4(min(c / 4, 8), 1);
#else
    // Eight by eight pixels, weaker with the distance, or a lamp's glow is square.
    float sum = 0;
    for (int i = 0; i < 16; i++)
    {
        vec2 way = vec2((i & 3) * 2 - 3, (i >> 2) * 2 - 3);
        float weight = exp(-0.06 * dot(way, way));
        c += texture(light, uv + step.xy * way).rgb * weight;
        sum += weight;
    }
    result = vec4(c / sum, 1);
#endif
}
