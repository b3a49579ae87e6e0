// Averages a picture with those before it, whose pixels were each taken elsewhere in the same place.
in vec2 uv;
out vec4 result;
uniform sampler2D picture, past, depth;
uniform vec4 earlier[3]; // from a place before the camera to where it was drawn in the last picture
uniform float known;     // 1 where there was one
const float carried = 1.2; // metres: what is nearer goes along with the view

// Between pixels, and sharp: a picture that is moved by parts of a pixel again and again would blur.
vec3 pastAt(vec2 place)
{
    vec2 size = textureSize(past, 0), p = place * size, middle = floor(p - 0.5) + 0.5, f = p - middle;
    vec2 first = f * (f * (1 - 0.5 * f) - 0.5), second = 1 + f * f * (1.5 * f - 2.5), third = f * (0.5 + f * (2 - 1.5 * f)), fourth = f * f * (0.5 * f - 0.5);
    vec2 both = second + third, a = (middle - 1) / size, b = (middle + third / both) / size, c = (middle + 2) / size;
    vec4 sum = vec4(textureLod(past, b, 0).rgb, 1) * (both.x * both.y)
        + vec4(textureLod(past, vec2(b.x, a.y), 0).rgb, 1) * (both.x * first.y) + vec4(textureLod(past, vec2(b.x, c.y), 0).rgb, 1) * (both.x * fourth.y)
        + vec4(textureLod(past, vec2(a.x, b.y), 0).rgb, 1) * (first.x * both.y) + vec4(textureLod(past, vec2(c.x, b.y), 0).rgb, 1) * (fourth.x * both.y);
    return sum.rgb / sum.a;
}

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy), last = textureSize(picture, 0) - 1;
    vec3 c = texelFetch(picture, at, 0).rgb, sum = c, squares = c * c;
    float nearest = texelFetch(depth, at, 0).r;
    for (int i = 0; i < 8; i++)
    {
        int n = i < 4 ? i : i + 1;
        ivec2 beside = clamp(at + ivec2(n % 3 - 1, n / 3 - 1), ivec2(0), last);
        vec3 b = texelFetch(picture, beside, 0).rgb;
        sum += b;
        squares += b * b;
        if ((i & 1) == 0) nearest = min(nearest, texelFetch(depth, beside, 0).r); // an edge goes with what is in front
    }
    float d = clip.x * clip.y / (clip.y - nearest * (clip.y - clip.x));
    vec4 place = vec4((uv * 2 - 1) * clip.zw * d, d, 1);
    vec2 was = d < carried ? uv : vec2(dot(place, earlier[0]), dot(place, earlier[1])) / dot(place, earlier[2]) * 0.5 + 0.5;
    // What has changed since can't have been like anything that is here now.
    vec3 middle = sum / 9, spread = sqrt(max(squares / 9 - middle * middle, 0)) * 1.25;
    vec3 before = clamp(pastAt(was), middle - spread, middle + spread);
    bool seen = known > 0 && all(equal(was, clamp(was, 0, 1)));
    result = vec4(seen ? mix(before, c, 0.14) : c, 1);
}
