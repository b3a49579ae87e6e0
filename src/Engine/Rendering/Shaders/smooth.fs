// Softens stair steps along edges of the finished picture.
in vec2 uv;
out vec4 result;
uniform sampler2D picture;

float bright(vec4 c) { return dot(c.rgb, vec3(0.3, 0.59, 0.11)); }

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    vec4 centre = texelFetch(picture, at, 0);
    ivec2 last = ivec2(screen.xy) - 1;
    float m = bright(centre), n = bright(texelFetch(picture, min(at + ivec2(0, 1), last), 0)), s = bright(texelFetch(picture, max(at - ivec2(0, 1), ivec2(0)), 0));
    float e = bright(texelFetch(picture, min(at + ivec2(1, 0), last), 0)), w = bright(texelFetch(picture, max(at - ivec2(1, 0), ivec2(0)), 0));
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    result = centre;
    for (int edge = int(high - low > max(0.03, high * 0.1)); edge > 0; edge--)
    {
        vec2 t = screen.zw;
        float a = bright(textureLod(picture, uv + t * vec2(-0.5, -0.5), 0)), b = bright(textureLod(picture, uv + t * vec2(0.5, -0.5), 0));
        float c = bright(textureLod(picture, uv + t * vec2(-0.5, 0.5), 0)), d = bright(textureLod(picture, uv + t * vec2(0.5, 0.5), 0));
        // Blend along the edge, which runs across the steepest change.
        vec2 along = vec2(c + d - a - b, a + c - b - d);
        along /= max(min(abs(along.x), abs(along.y)), 0.02 * (a + b + c + d) + 0.004);
        along = clamp(along, -6.0, 6.0) * t;
        vec4 near = 0.5 * (textureLod(picture, uv + along * 0.17, 0) + textureLod(picture, uv - along * 0.17, 0));
        vec4 wide = 0.5 * near + 0.25 * (textureLod(picture, uv + along * 0.5, 0) + textureLod(picture, uv - along * 0.5, 0));
        float light = bright(wide);
        result = light < low || light > high ? near : wide;
    }
}
