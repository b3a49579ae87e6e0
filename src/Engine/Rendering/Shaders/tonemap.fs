// The combined post pass: antialiasing, chromatic aberration, motion blur, bloom, exposure, vignette, ACES tone mapping, saturation, dithering.
in vec2 uv;
out vec4 result;
uniform sampler2D scene, bloom;
uniform vec4 grading; // exposure, vignette, saturation, bloom strength

const vec3 luminance = vec3(0.3, 0.59, 0.11);

#ifdef FAST_AA
uniform float sharpness; // above 0 when the image will be upscaled

vec4 antialiased(ivec2 at)
{
    ivec2 low = max(at - 1, 0), high = min(at + 1, textureSize(scene, 0) - 1);
    vec4 c = texelFetch(scene, at, 0), left = texelFetch(scene, ivec2(low.x, at.y), 0), right = texelFetch(scene, ivec2(high.x, at.y), 0),
        below = texelFetch(scene, ivec2(at.x, low.y), 0), above = texelFetch(scene, ivec2(at.x, high.y), 0);
    // Inverse luminance weights keep HDR highlights from dominating their neighbours.
    float own = 1 / (1 + hdrScale * dot(c.rgb, luminance));
    vec4 weight = 1 / (1 + hdrScale * vec4(dot(left.rgb, luminance), dot(right.rgb, luminance), dot(below.rgb, luminance), dot(above.rgb, luminance)));
    // Blur along the edge, across the luma gradient; flat areas stay untouched.
    vec4 luma = sqrt(1 - weight);
    vec2 change = abs(luma.wy - luma.zx);
    vec2 along = change * (0.5 * smoothstep(0.04, 0.12, max(change.x, change.y)) / (change.x + change.y + 0.001));
    vec4 share = 0.5 * along.xxyy;
    float rest = 1 - along.x - along.y, alpha = c.a * rest + dot(share, vec4(left.a, right.a, below.a, above.a));
    vec3 around = (left.rgb * weight.x + right.rgb * weight.y + below.rgb * weight.z + above.rgb * weight.w) / dot(weight, vec4(1));
    own *= rest;
    weight *= share;
    vec3 soft = (c.rgb * own + left.rgb * weight.x + right.rgb * weight.y + below.rgb * weight.z + above.rgb * weight.w) / (own + dot(weight, vec4(1)));
    // Sharpening changes the brightness alone: a red reticle would get a green edge. Its limits keep sunlit edges from getting black borders.
    float sharper = 1 + sharpness * (1 - dot(around, luminance) / max(dot(soft, luminance), 0.0001));
    return vec4(soft * clamp(sharper, 0.8, 1.2) * hdrScale, alpha);
}
#elif defined(MORPHOLOGICAL_AA)
// Reversible tone mapping, so that HDR highlights don't dominate their neighbours.
vec4 compressed(ivec2 at)
{
    vec4 c = decodeHdr(texelFetch(scene, clamp(at, ivec2(0), textureSize(scene, 0) - 1), 0));
    return vec4(c.rgb / (1 + dot(c.rgb, luminance)), c.a);
}

vec4 expanded(vec4 c) { return vec4(c.rgb / (1 - dot(c.rgb, luminance)), c.a); }
float luma(vec4 c) { return sqrt(dot(c.rgb, luminance)); }

const int maxSearch = 7;

// Searches along an edge for one end of its stair step, and returns the coverage that this end implies. beside: luma on this side of the edge and across it
float edgeCoverage(ivec2 at, ivec2 over, ivec2 along, vec2 beside, float threshold, out float size)
{
    for (int i = 1; i <= maxSearch; i++)
    {
        vec2 next = vec2(luma(compressed(at + along * i)), luma(compressed(at + along * i + over)));
        bvec2 changes = greaterThan(abs(next - beside), vec2(threshold));
        if (changes.x || changes.y)
        {
            size = i - 0.5;
            return changes.x && !changes.y ? 0.5 : 0.0; // the other side crosses over here
        }
        beside = next;
    }
    size = maxSearch;
    return 0.0;
}

// Morphological antialiasing: reconstructs slanted edges from stair steps.
vec4 antialiased(ivec2 at)
{
    vec4 c = compressed(at);
    float here = luma(c), contrast = 0.08, there = 0;
    ivec2 over = ivec2(0);
    for (int i = 0; i < 4; i++)
    {
        ivec2 offset = i < 2 ? ivec2(0, i * 2 - 1) : ivec2(i * 2 - 5, 0);
        float b = luma(compressed(at + offset));
        if (abs(b - here) > contrast) { contrast = abs(b - here); there = b; over = offset; }
    }
    if (over == ivec2(0)) return expanded(c);
    float left, right, first = edgeCoverage(at, over, over.yx, vec2(here, there), contrast * 0.5, left),
        last = edgeCoverage(at, over, -over.yx, vec2(here, there), contrast * 0.5, right);
    float covered = first * max(0, 1 - 2 * left / (left + right)) + last * max(0, 1 - 2 * right / (left + right));
    return expanded(mix(c, compressed(at + over), covered));
}
#else
vec4 antialiased(ivec2 at) { return decodeHdr(texelFetch(scene, at, 0)); }
#endif

#ifdef CHROMATIC_ABERRATION
uniform vec4 aberration; // channel offset in the corners, in pixels

vec2 shifted(float offset)
{
    vec2 p = uv - 0.5;
    return clamp(gl_FragCoord.xy + p * (dot(p, p) * 2.8 * aberration.x * offset), vec2(0), vec2(textureSize(scene, 0) - 1));
}
#endif

#ifdef MOTION_BLUR
uniform sampler2D depth;
uniform vec4 reprojection[3]; // from view space to the previous frame's clip space
const float viewModelDistance = 1.2; // metres: anything nearer moves with the camera
const int steps = 8;

float linearDepthAt(vec2 at) { return clip.x * clip.y / (clip.y - textureLod(depth, at, 0).r * (clip.y - clip.x)); }

// Camera motion blur with a 180-degree shutter.
vec4 motionBlurred(vec4 c)
{
    float d = linearDepthAt(uv);
    vec4 position = vec4((uv * 2 - 1) * clip.zw * d, d, 1);
    vec2 offset = 0.5 * (vec2(dot(position, reprojection[0]), dot(position, reprojection[1])) / dot(position, reprojection[2]) * 0.5 + 0.5 - uv);
    float size = length(offset * screen.xy);
    if (d < viewModelDistance || size < 1) return c;
    offset *= min(1, 0.05 * screen.x / size);
    float total = 1, shift = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))) - 0.5;
    for (int i = 0; i < steps; i++)
    {
        vec2 at = uv + offset * ((i + 0.5 + shift) / steps - 0.5);
        if (linearDepthAt(at) < viewModelDistance) continue;
        c += vec4(decodeHdr(textureLod(scene, at, 0)).rgb, 1);
        total++;
    }
    return c / total;
}
#endif

void main()
{
    vec4 c = antialiased(ivec2(gl_FragCoord.xy));
#ifdef CHROMATIC_ABERRATION
    // Red and blue shift radially in opposite directions.
    c.r = antialiased(ivec2(shifted(1))).r;
    c.b = antialiased(ivec2(shifted(-1))).b;
#endif
#ifdef MOTION_BLUR
    c = motionBlurred(c);
#endif
    vec2 p = uv - 0.5;
    vec3 x = (c.rgb + textureLod(bloom, uv, 0).rgb * grading.w) * (grading.x * (1 - grading.y * dot(p, p) * 2.2));
    x = clamp(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14), 0, 1);
    x = mix(vec3(dot(x, vec3(0.21, 0.72, 0.07))), x, grading.z);
    float dither = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))); // against banding in dark gradients
    result = vec4(sqrt(x) + (dither - 0.5) / 255, c.a);
}
