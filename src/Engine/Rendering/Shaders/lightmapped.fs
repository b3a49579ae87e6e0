// Lightmapped level geometry. Only the key light and short-lived local lights are computed at run time.
centroid in vec4 normalOcclusion, color, surface;
in vec4 worldWear, patternDetail;
in vec2 textureUv, lightmapUv;
centroid in vec2 fogTerms, sunSlope;
#if defined KEY_LIGHT || defined MIXED_SHADOW
in vec4 shadowCoord;
#endif
out vec4 result;

uniform vec4 object[29];
uniform sampler2DArray detailMaps;
uniform sampler2D lightMap;

//#light

void main()
{
    vec3 n = normalize(normalOcclusion.xyz), world = worldWear.xyz;
#ifdef DETAIL_MAP
    vec4 detail = texture(detailMaps, vec3(textureUv, floor(patternDetail.w))) - 0.5;
    detail.z *= clamp(fract(patternDetail.w) * 5 - 0.5, 0, 1); // a flat surface has no pattern, so that two of them can fade into each other
#else
    vec4 detail = vec4(0);
#endif
    vec3 base = color.rgb * color.rgb * object[9].rgb * (1 + 1.7 * detail.z);
    float rough = clamp(surface.y + detail.w, 0.1, 1);
    vec4 baked = texture(lightMap, lightmapUv);
    vec3 c = base * baked.rgb * baked.rgb * (object[13].z * max(1 - baked.a * dot(detail.xy, sunSlope), 0.1));
#ifdef MIXED_SHADOW // alpha is the sun's share of the baked light, which dynamic shadows subtract
    c *= 1 - baked.a * (1 - shadowAt(shadowCoord));
#endif
#if defined KEY_LIGHT || defined LOCAL_LIGHT
    vec3 v = normalize(eye.xyz - world), f0 = vec3(0.04);
    float nv = max(dot(n, v), 0.001);
#endif
#ifdef KEY_LIGHT
    vec3 l;
    float attenuation = keyAttenuation(world, l);
    c += brdf(base, f0, rough, n, v, nv, l) * keyColor.rgb * (attenuation * shadowAt(shadowCoord));
#endif
#ifdef LOCAL_LIGHT
    c += localLights(world, base, f0, rough, n, v, nv);
#endif
    result = encodeHdr(vec4(applyFog(c, fogTerms), 1) * object[9].w);
}
