// Stretches a picture that was drawn smaller, and gives its edges back what the stretching takes from them.
in vec2 uv;
out vec4 result;
uniform sampler2D picture;
uniform vec4 pixel; // size of one of its pixels

void main()
{
    vec4 c = textureLod(picture, uv, 0);
    vec4 around = textureLod(picture, uv + pixel.xy * vec2(0.7, 0.3), 0) + textureLod(picture, uv + pixel.xy * vec2(-0.3, 0.7), 0)
        + textureLod(picture, uv - pixel.xy * vec2(0.7, 0.3), 0) + textureLod(picture, uv - pixel.xy * vec2(-0.3, 0.7), 0);
    result = c + 0.9 * (c - 0.25 * around);
}
