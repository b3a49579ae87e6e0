// A sight's lens. The reticle is collimated: it appears where the view ray is parallel to the model's forward axis.
centroid in vec4 normalOcclusion, color, surface;
in vec4 worldWear, patternDetail;
out vec4 result;
uniform vec4 object[29]; // 6 to 8: model axes; 9: reticle colour; 10: size, opacity, 1 for a scope, scope brightness; 12: half the lens size
uniform sampler2D baseMap, glossMap; // the scope camera's image; the reticle
uniform samplerCube environmentMap;
const float sdfRange = 1.0 / 64; // of the distance field, in reticle widths

// The reticle is a signed distance field, so its edge is one pixel wide at any size.
float reticleCoverage(vec2 at, float pixel)
{
    if (max(abs(at.x), abs(at.y)) > 0.5) return 0.0;
    float inside = textureLod(glossMap, vec2(at.x, -at.y) + 0.5, 0).a - 0.5;
    return clamp(0.5 + inside * max(sdfRange / pixel, 1), 0, 1);
}

vec4 glass()
{
    vec3 v = normalize(worldWear.xyz - eye.xyz), n = normalize(normalOcclusion.xyz);
    vec3 viewLocal = vec3(dot(v, object[6].xyz), dot(v, object[7].xyz), dot(v, object[8].xyz)); // forward, up, right
    vec2 across = viewLocal.zy / max(viewLocal.x, 0.01), pane = patternDetail.zy / max(object[12].xy, 0.001);
    float pixel = length(object[10].z > 0 ? fwidth(pane) / 2 : fwidth(across)) * 0.7 / object[10].x;
    float front = viewLocal.x < 0 ? 1.0 : 0.0;
    if (front > 0) n = normalize(object[6].xyz + 0.5 * (object[7].xyz * pane.y + object[8].xyz * pane.x)); // convex
    vec3 reflection = reflect(v, n);
    float fresnel = pow(max(1 - abs(dot(n, v)), 0), 3);
    // Clear from behind; from the front the coating reflects the environment.
    vec3 coat = mix(vec3(0.5, 0.1, 0.2), vec3(0.16, 0.44, 0.84), smoothstep(-0.5, 0.7, reflection.y));
    vec3 reflected = textureLod(environmentMap, reflection, 1).rgb * object[13].w;
    float opacity = mix(0.06, 0.82, front) + 0.25 * fresnel;
    vec4 light = vec4(coat * (0.002 + 0.008 * front + 0.3 * reflected * (0.008 + 0.992 * front + fresnel)), opacity);
    if (viewLocal.x <= 0) return light;
    vec2 p = across;
    if (object[10].z > 0)
    {
        // The scope's image fills the lens up to a thin dark rim. An off-axis eye sees scope shadow closing in from the other side, at most halfway.
        vec2 q = pane, shadow = (q - across * dot(worldWear.xyz - eye.xyz, object[6].xyz) * 1000 / object[12].x) * 2.2;
        shadow *= min(0.8 / max(length(shadow), 0.001), 1);
        float rim = (1 - smoothstep(0.955, 1.0, length(q))) * (1 - smoothstep(0.86, 1.12, length(q - shadow))) * (1 - 0.22 * dot(q, q) * dot(q, q));
        vec3 y = texture(baseMap, q * 0.5 + 0.5).rgb;
        y = min(y * y, 0.98);
        // The image is already tone-mapped: invert the curve, since the scene is tone-mapped again.
        vec3 a = 2.43 * y - 2.51, b = 0.59 * y - 0.03;
        light = vec4((-b - sqrt(max(b * b - 0.56 * a * y, 0))) / (2 * a) * rim * object[10].w, 1);
        p = q * 0.5;
    }
    // Emissive, bright enough for daylight; dimmer in a scope, where it should keep its hue.
    return mix(light, vec4(object[9].rgb * (object[10].z > 0 ? 1.6 : 3.0), 1), reticleCoverage(p / object[10].x, pixel) * object[10].y);
}

void main() { result = encodeHdr(glass()); }
