// From light to a picture: glow, exposure, film curve, grading. A picture that may change at once has its stair steps softened too.
in vec2 uv;
out vec4 result;
uniform sampler2D light, glow;
uniform vec4 mood; // exposure, vignette, saturation, strength of the glow

const vec3 luminance = vec3(0.3, 0.59, 0.11);

#ifdef SOFTEN
uniform float sharpness; // more than 0 where the picture will be stretched, which takes something from its edges

vec4 seen(ivec2 at)
{
    ivec2 low = max(at - 1, 0), high = min(at + 1, textureSize(light, 0) - 1);
    vec4 c = texelFetch(light, at, 0), left = texelFetch(light, ivec2(low.x, at.y), 0), right = texelFetch(light, ivec2(high.x, at.y), 0),
        below = texelFetch(light, ivec2(at.x, low.y), 0), above = texelFetch(light, ivec2(at.x, high.y), 0);
    // What is brighter than the picture can show weighs less, or it would outweigh what is beside it.
    float own = 1 / (1 + mostLight * dot(c.rgb, luminance));
    vec4 weight = 1 / (1 + mostLight * vec4(dot(left.rgb, luminance), dot(right.rgb, luminance), dot(below.rgb, luminance), dot(above.rgb, luminance)));
    // Blend along the edge, which runs across the steepest change; not at all where there is none.
    vec4 bright = sqrt(1 - weight);
    vec2 change = abs(bright.wy - bright.zx);
    vec2 along = change * (0.5 * smoothstep(0.04, 0.12, max(change.x, change.y)) / (change.x + change.y + 0.001));
    vec4 share = 0.5 * along.xxyy;
    float rest = 1 - along.x - along.y, alpha = c.a * rest + dot(share, vec4(left.a, right.a, below.a, above.a));
    vec3 around = (left.rgb * weight.x + right.rgb * weight.y + below.rgb * weight.z + above.rgb * weight.w) / dot(weight, vec4(1));
    own *= rest;
    weight *= share;
    vec3 soft = (c.rgb * own + left.rgb * weight.x + right.rgb * weight.y + below.rgb * weight.z + above.rgb * weight.w) / (own + dot(weight, vec4(1)));
    return vec4(max(soft + sharpness * (soft - around), 0) * mostLight, alpha);
}
#elif defined(REDRAW)
// Light that is brighter than the picture can show must not outweigh what is beside it.
vec4 bounded(ivec2 at)
{
    vec4 c = found(texelFetch(light, clamp(at, ivec2(0), textureSize(light, 0) - 1), 0));
    return vec4(c.rgb / (1 + dot(c.rgb, luminance)), c.a);
}

vec4 freed(vec4 c) { return vec4(c.rgb / (1 - dot(c.rgb, luminance)), c.a); }
float bright(vec4 c) { return sqrt(dot(c.rgb, luminance)); }

const int longest = 7;

// How much of this pixel lies beyond its edge, going by one end of the step that the edge makes here.
// beside: brightness on this side of the edge and beyond it
float beyond(ivec2 at, ivec2 over, ivec2 along, vec2 beside, float least, out float size)
{
    for (int i = 1; i <= longest; i++)
    {
        vec2 next = vec2(bright(bounded(at + along * i)), bright(bounded(at + along * i + over)));
        bvec2 turns = greaterThan(abs(next - beside), vec2(least));
        if (turns.x || turns.y)
        {
            size = i - 0.5;
            return turns.x && !turns.y ? 0.5 : 0.0; // the other side reaches over to this one
        }
        beside = next;
    }
    size = longest;
    return 0.0;
}

// Steps between pixels become the slanted lines that they stand for.
vec4 seen(ivec2 at)
{
    vec4 c = bounded(at);
    float here = bright(c), most = 0.08, there = 0;
    ivec2 over = ivec2(0);
    for (int i = 0; i < 4; i++)
    {
        ivec2 way = i < 2 ? ivec2(0, i * 2 - 1) : ivec2(i * 2 - 5, 0);
        float b = bright(bounded(at + way));
        if (abs(b - here) > most) { most = abs(b - here); there = b; over = way; }
    }
    if (over == ivec2(0)) return freed(c);
    float left, right, first = beyond(at, over, over.yx, vec2(here, there), most * 0.5, left), last = beyond(at, over, -over.yx, vec2(here, there), most * 0.5, right);
    float covered = first * max(0, 1 - 2 * left / (left + right)) + last * max(0, 1 - 2 * right / (left + right));
    return freed(mix(c, bounded(at + over), covered));
}
#else
vec4 seen(ivec2 at) { return found(texelFetch(light, at, 0)); }
#endif

#ifdef FRINGES
uniform vec4 lens; // pixels by which the corners' colours stray

vec2 strayed(float way)
{
    vec2 p = uv - 0.5;
    return clamp(gl_FragCoord.xy + p * (dot(p, p) * 2.8 * lens.x * way), vec2(0), vec2(textureSize(light, 0) - 1));
}
#endif

#ifdef SMEAR
uniform sampler2D depth;
uniform vec4 earlier[3]; // from a place before the camera to where it was drawn in the last picture
const float carried = 1.2; // metres: what is nearer goes along with the view
const int steps = 8;

float distanceAt(vec2 at) { return clip.x * clip.y / (clip.y - textureLod(depth, at, 0).r * (clip.y - clip.x)); }

// What the view passes leaves a streak half as long as its way: film is open for half the time.
vec4 smeared(vec4 c)
{
    float d = distanceAt(uv);
    vec4 place = vec4((uv * 2 - 1) * clip.zw * d, d, 1);
    vec2 way = 0.5 * (vec2(dot(place, earlier[0]), dot(place, earlier[1])) / dot(place, earlier[2]) * 0.5 + 0.5 - uv);
    float size = length(way * screen.xy);
    if (d < carried || size < 1) return c;
    way *= min(1, 0.05 * screen.x / size);
    float total = 1, shift = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))) - 0.5;
    for (int i = 0; i < steps; i++)
    {
        vec2 at = uv + way * ((i + 0.5 + shift) / steps - 0.5);
        if (distanceAt(at) < carried) continue;
        c += vec4(found(textureLod(light, at, 0)).rgb, 1);
        total++;
    }
    return c / total;
}
#endif

void main()
{
    vec4 c = seen(ivec2(gl_FragCoord.xy));
#ifdef FRINGES
    // A poor lens bends red less than blue.
    c.r = seen(ivec2(strayed(1))).r;
    c.b = seen(ivec2(strayed(-1))).b;
#endif
#ifdef SMEAR
    c = smeared(c);
#endif
    vec2 p = uv - 0.5;
    vec3 x = (c.rgb + textureLod(glow, uv, 0).rgb * mood.w) * (mood.x * (1 - mood.y * dot(p, p) * 2.2));
    x = clamp(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14), 0, 1);
    x = mix(vec3(dot(x, vec3(0.21, 0.72, 0.07))), x, mood.z);
    float grain = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))); // hides the steps of dark gradients
    result = vec4(sqrt(x) + (grain - 0.5) / 255, c.a);
}
