// How much of the surroundings each place sees, from depths alone.
out vec4 result;
uniform sampler2D depth;
uniform vec4 reach; // metres, strength

vec3 placeAt(ivec2 at)
{
    float z = texelFetch(depth, at, 0).r, d = clip.x * clip.y / (clip.y - z * (clip.y - clip.x));
    return vec3(((vec2(at) + 0.5) * screen.zw * 2 - 1) * clip.zw * d, d);
}

// Depth runs straight over a plane: the neighbour from whose side it runs straight on lies on the same surface, however steeply that is seen.
bool before(ivec2 at, ivec2 step, ivec2 last)
{
    float z = texelFetch(depth, at, 0).r;
    vec4 near = vec4(texelFetch(depth, max(at - step, ivec2(0)), 0).r, texelFetch(depth, max(at - step * 2, ivec2(0)), 0).r,
        texelFetch(depth, min(at + step, last), 0).r, texelFetch(depth, min(at + step * 2, last), 0).r);
    return abs(near.x * 2 - near.y - z) < abs(near.z * 2 - near.w - z);
}

vec3 along(ivec2 at, ivec2 step, ivec2 last, vec3 p)
{
    return before(at, step, last) ? p - placeAt(max(at - step, ivec2(0))) : placeAt(min(at + step, last)) - p;
}

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy) * 2, last = ivec2(screen.xy) - 1;
    vec3 p = placeAt(at), n = normalize(cross(along(at, ivec2(0, 1), last, p), along(at, ivec2(1, 0), last, p)));
    float turn = 6.283 * fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))), hidden = 0;
    float size = min(reach.x / (clip.w * p.z) * 0.5 * screen.y, 60);
    for (int i = 0; i < 10; i++)
    {
        float r = (i + 0.5) / 10 * size, a = turn + i * 2.39996;
        vec3 to = placeAt(clamp(at + ivec2(vec2(cos(a), sin(a)) * r), ivec2(0), last)) - p;
        float d2 = dot(to, to);
        hidden += max(dot(to, n) - 0.004 * p.z, 0) * inversesqrt(d2 + 1e-6) * clamp(1 - d2 / (reach.x * reach.x), 0, 1);
    }
    result = vec4(vec3(clamp(1 - reach.y * hidden / 10, 0, 1)), 1);
}
