// Sight glass. What it shows stands at infinity: it sits where the line of sight runs parallel to the barrel.
centroid in vec4 worldWear, normalLight, placeGrain, colour, surface, uvs;
out vec4 result;
uniform vec4 object[29];  // 6 to 8: axes of the gun in the world; 9: colour of the reticle; 10: its size, how much of it shows, 1 for a scope, light in the scope; 12: half the pane's size
uniform sampler2D baseMap, glossMap; // what a scope sees; the reticle
uniform samplerCube studioPicture;
const float reach = 1.0 / 64;         // of those distances, in widths of the reticle

// How much of the ink a pixel shows. The reticle's picture holds distances to its edge, so the edge is one pixel wide at any size.
float ink(vec2 at, float pixel)
{
    if (max(abs(at.x), abs(at.y)) > 0.5) return 0.0;
    float inside = textureLod(glossMap, vec2(at.x, -at.y) + 0.5, 0).a - 0.5;
    return clamp(0.5 + inside * max(reach / pixel, 1), 0, 1);
}

vec4 glass()
{
    vec3 v = normalize(worldWear.xyz - eye.xyz), n = normalize(normalLight.xyz);
    vec3 look = vec3(dot(v, object[6].xyz), dot(v, object[7].xyz), dot(v, object[8].xyz)); // along the barrel, up, to the gun's right
    vec2 across = look.zy / max(look.x, 0.01), pane = placeGrain.zy / max(object[12].xy, 0.001);
    float pixel = length(object[10].z > 0 ? fwidth(pane) / 2 : fwidth(across)) * 0.7 / object[10].x;
    vec3 mirror = reflect(v, n);
    float edge = pow(max(1 - abs(dot(n, v)), 0), 3), front = look.x < 0 ? 1.0 : 0.0;
    // From behind one looks through it; from the front the coating throws the surroundings back.
    vec3 coat = mix(vec3(0.5, 0.1, 0.2), vec3(0.16, 0.44, 0.84), smoothstep(-0.5, 0.7, mirror.y));
    vec3 seen = textureLod(studioPicture, mirror, 1).rgb * object[13].w;
    float cover = mix(0.06, 0.82, front) + 0.25 * edge;
    vec4 light = vec4(coat * (0.002 + 0.008 * front + 0.3 * seen * (0.008 + 0.992 * front + edge)), cover);
    if (look.x <= 0) return light;
    vec2 p = across;
    if (object[10].z > 0)
    {
        // The eyepiece: its picture fills the pane to a thin dark rim. Only an eye beside its axis sees a shadow close in from the other side.
        vec2 q = pane, beside = q - across * dot(worldWear.xyz - eye.xyz, object[6].xyz) * 1000 / object[12].x;
        float rim = (1 - smoothstep(0.955, 1.0, length(q))) * (1 - smoothstep(0.86, 1.12, length(q - beside * 2.2))) * (1 - 0.22 * dot(q, q) * dot(q, q));
        vec3 y = texture(baseMap, q * 0.5 + 0.5).rgb;
        y = min(y * y, 0.98);
        // It comes as a finished picture; this gives its light back, which is developed with the rest.
        vec3 a = 2.43 * y - 2.51, b = 0.59 * y - 0.03;
        light = vec4((-b - sqrt(max(b * b - 0.56 * a * y, 0))) / (2 * a) * rim * object[10].w, 1);
        p = q * 0.5;
    }
    // Lit from within, bright enough for a sunny field; in a scope it keeps its colour.
    return mix(light, vec4(object[9].rgb * (object[10].z > 0 ? 1.6 : 3.0), 1), ink(p / object[10].x, pixel) * object[10].y);
}

void main() { result = kept(glass()); }
