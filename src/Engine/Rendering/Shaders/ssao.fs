// Screen-space ambient occlusion from depth alone, on a per-pixel rotated spiral.
out vec4 result;
uniform sampler2D depth;
uniform vec4 params; // radius in metres, strength

vec3 viewPosition(ivec2 at)
{
    float z = texelFetch(depth, at, 0).r, d = clip.x * clip.y / (clip.y - z * (clip.y - clip.x));
    return vec3(((vec2(at) + 0.5) * screen.zw * 2 - 1) * clip.zw * d, d);
}

// Depth is linear across a plane, so the side that extrapolates better to this pixel lies on the same surface.
bool continuesBackward(ivec2 at, ivec2 step, ivec2 last)
{
    float z = texelFetch(depth, at, 0).r;
    vec4 neighbors = vec4(texelFetch(depth, max(at - step, ivec2(0)), 0).r, texelFetch(depth, max(at - step * 2, ivec2(0)), 0).r,
        texelFetch(depth, min(at + step, last), 0).r, texelFetch(depth, min(at + step * 2, last), 0).r);
    return abs(neighbors.x * 2 - neighbors.y - z) < abs(neighbors.z * 2 - neighbors.w - z);
}

vec3 tangent(ivec2 at, ivec2 step, ivec2 last, vec3 p)
{
    return continuesBackward(at, step, last) ? p - viewPosition(max(at - step, ivec2(0))) : viewPosition(min(at + step, last)) - p;
}

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy) * 2, last = ivec2(screen.xy) - 1;
    vec3 p = viewPosition(at), n = normalize(cross(tangent(at, ivec2(0, 1), last, p), tangent(at, ivec2(1, 0), last, p)));
    float rotation = 6.283 * fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))), occlusion = 0;
    float size = min(params.x / (clip.w * p.z) * 0.5 * screen.y, 60);
    for (int i = 0; i < 10; i++)
    {
        float r = (i + 0.5) / 10 * size, a = rotation + i * 2.39996;
        vec3 to = viewPosition(clamp(at + ivec2(vec2(cos(a), sin(a)) * r), ivec2(0), last)) - p;
        float d2 = dot(to, to);
        occlusion += max(dot(to, n) - 0.004 * p.z, 0) * inversesqrt(d2 + 1e-6) * clamp(1 - d2 / (params.x * params.x), 0, 1);
    }
    result = vec4(vec3(clamp(1 - params.y * occlusion / 10, 0, 1)), 1);
}
