// Bloom: downsamples and blurs. The prefilter variant keeps only light above the threshold.
in vec2 uv;
out vec4 result;
uniform sampler2D source;
uniform vec4 params; // source texel size, threshold

void main()
{
    vec3 c = vec3(0);
#ifdef PREFILTER
    for (int i = 0; i < 4; i++) // four bilinear taps cover the 4x4 source texels
    {
        vec3 texel = decodeHdr(texture(source, uv + params.xy * vec2((i & 1) * 2 - 1, (i >> 1) * 2 - 1))).rgb;
        float peak = max(texel.r, max(texel.g, texel.b));
        c += texel * (max(peak - params.z, 0) / max(peak, 0.001));
    }
    result = vec4(min(c / 4, 8), 1);
#else
    // An 8x8 Gaussian; a box filter would make halos square.
    float sum = 0;
    for (int i = 0; i < 16; i++)
    {
        vec2 offset = vec2((i & 3) * 2 - 3, (i >> 2) * 2 - 3);
        float weight = exp(-0.06 * dot(offset, offset));
        c += texture(source, uv + params.xy * offset).rgb * weight;
        sum += weight;
    }
    result = vec4(c / sum, 1);
#endif
}
