// Guns and all that moves, in every detail.
centroid in vec4 worldWear, normalLight, placeGrain, colour, surface, uvs;
out vec4 result;

uniform vec4 object[29];
uniform sampler2DArray details;      // one layer for each relief: slope, slope, tone, roughness
uniform samplerCube studioPicture;
#ifdef PAINT
uniform sampler2D baseMap, glossMap, bumpMap, emissionMap;
#endif

//#light

struct Surface
{
    vec3 place;       // in millimetres, in the frame of the whole object: patterns run on from part to part
    vec3 facing;      // the surface's normal in that frame
    vec3 base, glow;  // linear light
    float metal, rough;
};

vec3 linear(vec3 c) { return c * c; }

float noise(vec3 p)
{
    vec3 i = floor(p), f = fract(p);
    f = f * f * (3 - 2 * f);
    vec4 h = vec4(dot(i, vec3(1, 57, 113))) + vec4(0, 1, 57, 58);
    vec4 low = fract(sin(h) * 43758.5453), high = fract(sin(h + 113) * 43758.5453);
    vec4 z = mix(low, high, f.z);
    return mix(mix(z.x, z.y, f.x), mix(z.z, z.w, f.x), f.y);
}

//#extra

// Slopes of a relief that was laid on from the side which the surface faces best.
vec3 unflatten(vec2 slope, vec3 a) { return a.z >= a.x && a.z >= a.y ? vec3(slope, 0) : a.y >= a.x ? vec3(slope.x, 0, slope.y) : vec3(0, slope.y, slope.x); }

#ifdef PAINT
vec4 paint(sampler2D picture, vec3 p, vec3 weight)
{
#ifdef MAPPED
    return texture(picture, p.xy);
#else
    // Shifted along the gun only: what a pattern shows at some height, it shows there on every side.
    return texture(picture, p.xy) * weight.z + texture(picture, p.xz + vec2(0.37, object[12].w)) * weight.y + texture(picture, p.zy + vec2(0.71, 0)) * weight.x;
#endif
}
#endif

void main()
{
    vec3 world = worldWear.xyz, n = normalize(normalLight.xyz), geometric = n, place = placeGrain.xyz;
    mat3 axes = mat3(object[6].xyz, object[7].xyz, object[8].xyz); // of the pattern's frame in the world
    vec3 facing = n * axes, a = abs(facing);
    float height = fract(placeGrain.w) * 5 - 0.5, wear = worldWear.w, open = normalLight.w;
    Surface s = Surface(place, facing, linear(colour.rgb), vec3(0), surface.x, surface.y);

    vec2 flatPlace = a.z >= a.x && a.z >= a.y ? place.xy : a.y >= a.x ? place.xz : place.zy;
    vec2 uv = mat2(surface.z, -surface.w, surface.w, surface.z) * flatPlace;
    vec2 dx = dFdx(uv), dy = dFdy(uv);
    float fine = 0.5 * log2(max(dot(dx, dx), dot(dy, dy)) + 1e-9) + 9; // 512 texels a tile
    vec4 smudge = textureLod(details, vec3(flatPlace / 800, 0), 0) - 0.5, relief = textureLod(details, vec3(uv, floor(placeGrain.w)), fine) - 0.5;
    vec2 slope = mat2(surface.z, surface.w, -surface.w, surface.z) * relief.xy * (height * inversesqrt(dot(surface.zw, surface.zw)));
    n = normalize(n - axes * unflatten(slope, a));
    s.base *= 1 + 1.7 * relief.z;
    s.rough += relief.w;

#ifdef FINISH
    Surface made = s;
    finish(s);
    if (colour.a < 0.5) s = made;
#endif
#ifdef PAINT
    float covers = step(0.5, colour.a);
    vec3 weight = facing * facing;
    weight *= weight * weight;
    weight /= weight.x + weight.y + weight.z;
#ifdef MAPPED
    vec3 p = vec3(uvs.xy * object[12].xy + object[12].zw, 0);
#else
    vec3 p = place * object[12].xyx + vec3(object[12].zw, 0);
#endif
    vec3 painted = s.base;
    float metal = s.metal, rougher = s.rough;
    if (object[10].x >= 0) { metal = object[10].x; rougher = 1 - object[10].y + 0.5 * relief.w; }
#ifdef BASE_MAP
    painted = linear(paint(baseMap, p, weight).rgb);
#endif
#ifdef MORE_MAPS
    vec4 gloss = paint(glossMap, p, weight);
    if (object[10].w > 0) { metal = gloss.r; rougher = 1 - gloss.a * object[10].y; }
    n = normalize(n + axes * unflatten((paint(bumpMap, p, weight).xy * 2 - 1) * (object[10].z * covers), a));
    s.glow = linear(paint(emissionMap, p, weight).rgb);
#else
    s.glow = vec3(1);
#endif
    s.glow *= object[11].rgb * covers;
    s.base = mix(s.base, painted * object[9].rgb, covers);
    s.metal = mix(s.metal, metal, covers);
    s.rough = mix(s.rough, rougher, covers);
#endif

    // Handling polishes the edges.
    float rub = wear * clamp(0.75 + 2.5 * smudge.x, 0, 1);
    s.base = mix(s.base, s.metal > 0.5 ? s.base * 1.7 + 0.03 : s.base * 1.35 + 0.012, rub) * (1 + 0.2 * smudge.z);
    float rough = clamp(s.rough * (1 - 0.28 * rub) * (1 + 0.6 * smudge.w), 0.08, 1);

    // Bevels thinner than a pixel would sparkle: spread their highlight instead.
    vec3 nx = dFdx(n), ny = dFdy(n);
    float r2 = rough * rough;
    rough = sqrt(sqrt(min(1, r2 * r2 + min(0.30, dot(nx, nx) + dot(ny, ny)))));

    vec3 v = normalize(eye.xyz - world);
    float nv = max(dot(n, v), 0.001);
    vec3 f0 = mix(vec3(0.04), s.base, s.metal), diffuse = s.base * (1 - s.metal), c = s.glow;
    float lit = 0;
#ifdef KEY
    vec3 l;
    float beam = keyAt(world, l);
    lit = min(1, open * 1.3) * shadowAt(toShadow * vec4(world + geometric * keyShadow.x, 1));
    c += lightOn(diffuse, f0, rough, n, v, nv, l) * keyLight.rgb * (lit * beam);
#endif
#ifdef LAMPS
    c += lampsOn(world, diffuse, f0, rough, n, v, nv) * open;
#endif

    // Everything around: soft light from all sides, and what the surface mirrors.
    vec4 n1 = vec4(n, 1);
    c += diffuse * max(vec3(dot(object[14], n1), dot(object[15], n1), dot(object[16], n1)), 0) * open;
    vec4 r = rough * vec4(-1, -0.0275, -0.572, 0.022) + vec4(1, 0.0425, 1.04, -0.04);
    float g = min(r.x * r.x, exp2(-9.28 * nv)) * r.x + r.y;
    vec2 ab = vec2(-1.04, 1.04) * g + r.zw;
    vec3 mirror = reflect(-v, n) + (world - middle.xyz) * middle.w; // the studio has a size
    mirror.xz = vec2(studio.x * mirror.x - studio.y * mirror.z, studio.y * mirror.x + studio.x * mirror.z);
    c += textureLod(studioPicture, mirror, rough * studio.w).rgb * (f0 * ab.x + ab.y) * (object[13].w * open * (0.55 + 0.45 * lit));
    c = mix(haze.rgb, c, exp2(-haze.w / gl_FragCoord.w));
    result = vec4(c, 1) * object[9].w;
}
