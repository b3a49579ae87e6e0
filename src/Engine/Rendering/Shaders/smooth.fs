// Softens stair steps along edges of the finished picture.
in vec2 uv;
out vec4 result;
uniform sampler2D picture;

float bright(ivec2 at) { return dot(texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0).rgb, vec3(0.3, 0.59, 0.11)); }

void main()
{
    vec2 size = vec2(textureSize(picture, 0));
    ivec2 at = ivec2(uv * size); // the picture may be smaller than what it fills
    float a = bright(at + ivec2(-1, -1)), b = bright(at + ivec2(1, -1)), c = bright(at + ivec2(-1, 1)), d = bright(at + 1);
    // Blend along the edge, which runs across the steepest change; not at all where there is none.
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float change = max(abs(along.x), abs(along.y));
    along /= max(min(abs(along.x), abs(along.y)), 0.02 * (a + b + c + d) + 0.01);
    along = clamp(along, -1.5, 1.5) / size * smoothstep(0.04, 0.12, change);
    result = 0.5 * (textureLod(picture, uv + along * 0.5, 0) + textureLod(picture, uv - along * 0.5, 0));
}
