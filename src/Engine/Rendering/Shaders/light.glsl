uniform sampler2DShadow shadowMap;

// At a place that was turned into the shadow map by toShadow.
float shadowAt(vec4 q)
{
    vec3 p = q.xyz / q.w * 0.5 + 0.5;
    float lit = texture(shadowMap, vec3(p.xy + shadowTaps.xy, p.z)) + texture(shadowMap, vec3(p.xy + shadowTaps.zw, p.z));
#ifdef SOFT_SHADOWS
    lit = 0.5 * (lit + texture(shadowMap, vec3(p.xy + shadowTaps.yz * 1.6, p.z)) + texture(shadowMap, vec3(p.xy - shadowTaps.yz * 1.6, p.z)));
#endif
    vec2 edge = clamp((0.5 - abs(p.xy - 0.5)) * 30, 0, 1);
    return mix(1.0, lit * 0.5, edge.x * edge.y * keyShadow.z);
}

// How much of the key light would reach a point if nothing stood in its way.
float keyAt(vec3 world, out vec3 way)
{
    vec3 towards = key.xyz - world * key.w;
    float far2 = dot(towards, towards), near = max(1 - far2 * keyLight.w, 0);
    way = towards * inversesqrt(far2);
    return key.w > 0 ? near * near / (0.04 + far2) * clamp((dot(-way, keyCone.xyz) - keyCone.w) * keyShadow.y, 0, 1) : 1.0;
}

// One light on the surface: diffuse and highlight together.
vec3 lightOn(vec3 diffuse, vec3 f0, float rough, vec3 n, vec3 v, float nv, vec3 l)
{
    vec3 h = normalize(v + l);
    float nl = max(dot(n, l), 0), nh = max(dot(n, h), 0), lh = max(dot(l, h), 0);
    float a = rough * rough, a2 = a * a, d = nh * nh * (a2 - 1) + 1, k = a * 0.5 + 0.1, f = 1 - lh, f2 = f * f;
    vec3 fresnel = f0 + (1 - f0) * (f2 * f2 * f);
    return (diffuse * 0.318 + fresnel * (a2 / (12.57 * d * d * (nl * (1 - k) + k) * (nv * (1 - k) + k)))) * nl;
}

#ifdef LAMPS
vec3 lampOn(vec4 at, vec4 light, vec4 cone, vec3 world, vec3 diffuse, vec3 f0, float rough, vec3 n, vec3 v, float nv)
{
    vec3 to = at.xyz - world;
    float d2 = dot(to, to), near = max(1 - d2 * at.w, 0);
    vec3 way = to * inversesqrt(d2);
#ifdef ROOM
    vec3 lit = diffuse * (max(dot(n, way), 0) * 0.318); // no highlight: passing lamps are over before one could see it on a wall
#else
    vec3 lit = lightOn(diffuse, f0, rough, n, v, nv, way);
#endif
    return lit * light.rgb * (near * near / (0.04 + d2) * clamp(dot(-way, cone.xyz) * light.w + cone.w, 0, 1));
}

vec3 lampsOn(vec3 world, vec3 diffuse, vec3 f0, float rough, vec3 n, vec3 v, float nv)
{
    vec3 sum = lampOn(object[17], object[18], object[19], world, diffuse, f0, rough, n, v, nv);
#ifdef MORE_LAMPS // a loop alone costs software rendering much
    for (int i = 20; i < 17 + int(object[13].x) * 3; i += 3) sum += lampOn(object[i], object[i + 1], object[i + 2], world, diffuse, f0, rough, n, v, nv);
#endif
    return sum;
}
#endif
