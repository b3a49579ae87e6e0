// Walls and furniture: their light is baked, so that only the key light and passing lamps remain to be worked out.
centroid in vec4 worldWear, normalLight, placeGrain, colour, surface, uvs;
#ifdef KEY
centroid in vec4 inShadow;
#endif
out vec4 result;

uniform vec4 object[29];
uniform sampler2DArray details;
uniform sampler2D lightMap;

//#light

void main()
{
    vec3 n = normalize(normalLight.xyz), world = worldWear.xyz;
#ifdef RELIEF
    vec4 relief = texture(details, vec3(uvs.xy, floor(placeGrain.w))) - 0.5;
#else
    vec4 relief = vec4(0);
#endif
    vec3 base = colour.rgb * colour.rgb * object[9].rgb * (1 + 1.7 * relief.z);
    float rough = clamp(surface.y + relief.w, 0.1, 1);
    vec3 baked = texture(lightMap, uvs.zw).rgb;
    vec3 c = base * baked * baked * object[13].z;
#if defined KEY || defined LAMPS
    vec3 v = normalize(eye.xyz - world), f0 = vec3(0.04);
    float nv = max(dot(n, v), 0.001);
#endif
#ifdef KEY
    vec3 l;
    float beam = keyAt(world, l);
    c += lightOn(base, f0, rough, n, v, nv, l) * keyLight.rgb * (beam * shadowAt(inShadow));
#endif
#ifdef LAMPS
    c += lampsOn(world, base, f0, rough, n, v, nv);
#endif
    c = mix(haze.rgb, c, exp2(-haze.w / gl_FragCoord.w));
    result = vec4(c, 1) * object[9].w;
}
