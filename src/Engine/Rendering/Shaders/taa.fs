// Temporal antialiasing: blends the jittered frame into the reprojected history.
in vec2 uv;
out vec4 result;
uniform sampler2D current, history, depth;
uniform vec4 reprojection[3]; // from view space to the previous frame's clip space
uniform float hasHistory;     // 0 after a camera cut
const float viewModelDistance = 1.2; // metres: anything nearer moves with the camera

// Five-tap Catmull-Rom filter: repeated bilinear resampling would blur the history.
vec3 sampleHistory(vec2 position)
{
    vec2 size = textureSize(history, 0), p = position * size, center = floor(p - 0.5) + 0.5, f = p - center;
    vec2 w0 = f * (f * (1 - 0.5 * f) - 0.5), w1 = 1 + f * f * (1.5 * f - 2.5), w2 = f * (0.5 + f * (2 - 1.5 * f)), w3 = f * f * (0.5 * f - 0.5);
    vec2 w12 = w1 + w2, a = (center - 1) / size, b = (center + w2 / w12) / size, c = (center + 2) / size;
    vec4 sum = vec4(textureLod(history, b, 0).rgb, 1) * (w12.x * w12.y)
        + vec4(textureLod(history, vec2(b.x, a.y), 0).rgb, 1) * (w12.x * w0.y) + vec4(textureLod(history, vec2(b.x, c.y), 0).rgb, 1) * (w12.x * w3.y)
        + vec4(textureLod(history, vec2(a.x, b.y), 0).rgb, 1) * (w0.x * w12.y) + vec4(textureLod(history, vec2(c.x, b.y), 0).rgb, 1) * (w3.x * w12.y);
    return sum.rgb / sum.a;
}

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy), last = textureSize(current, 0) - 1;
    vec3 c = texelFetch(current, at, 0).rgb, sum = c, squares = c * c;
    float nearest = texelFetch(depth, at, 0).r;
    for (int i = 0; i < 8; i++)
    {
        int n = i < 4 ? i : i + 1;
        ivec2 neighbor = clamp(at + ivec2(n % 3 - 1, n / 3 - 1), ivec2(0), last);
        vec3 b = texelFetch(current, neighbor, 0).rgb;
        sum += b;
        squares += b * b;
        if ((i & 1) == 0) nearest = nearer(nearest, texelFetch(depth, neighbor, 0).r); // edges follow the foreground
    }
    float d = clip.x * clip.y / (clip.y - nearest * (clip.y - clip.x));
    vec4 position = vec4((uv * 2 - 1) * clip.zw * d, d, 1);
    vec2 previousUv = d < viewModelDistance ? uv
        : vec2(dot(position, reprojection[0]), dot(position, reprojection[1])) / dot(position, reprojection[2]) * 0.5 + 0.5;
    // Variance clipping rejects stale history.
    vec3 center = sum / 9, deviation = sqrt(max(squares / 9 - center * center, 0)) * 1.25;
    vec3 clamped = clamp(sampleHistory(previousUv), center - deviation, center + deviation);
    bool valid = hasHistory > 0 && all(equal(previousUv, clamp(previousUv, 0, 1)));
    result = vec4(valid ? mix(clamped, c, 0.14) : c, 1);
}
