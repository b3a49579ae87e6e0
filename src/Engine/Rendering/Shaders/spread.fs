// Makes a picture smaller and softer; the first time it keeps only what is brighter than the eye can bear.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
uniform vec4 step; // size of a source pixel, least light that glows

vec3 glare(vec2 shift)
{
    vec4 c = texture(light, uv + step.xy * shift);
#ifdef FIRST
    c = found(c);
#endif
    float strongest = max(c.r, max(c.g, c.b));
    return c.rgb * (max(strongest - step.z, 0) / max(strongest, 0.001));
}

void main()
{
#ifdef FIRST // each look takes in four pixels: sixteen see all of the eight by eight that become one
    vec3 c = vec3(0);
    for (int i = 0; i < 16; i++) c += glare(vec2((i & 3) * 2 - 3, (i >> 2) * 2 - 3));
    result = vec4(min(c / 16, 8), 1);
#else
    vec4 c = vec4(0);
    for (int i = 0; i < 25; i++) // weaker with the distance, or a lamp's glow is square
    {
        vec2 shift = vec2(i % 5 - 2, i / 5 - 2);
        c += vec4(glare(shift), 1) * exp(-0.4 * dot(shift, shift));
    }
    result = vec4(c.rgb / c.a, 1);
#endif
}
