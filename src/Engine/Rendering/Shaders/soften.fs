// Closes the gaps between the samples of a blurred disc.
in vec2 uv;
out vec4 result;
uniform sampler2D picture;

void main()
{
    vec2 t = 1 / vec2(textureSize(picture, 0));
    result = 0.25 * (textureLod(picture, uv + t * vec2(-1.1, -0.4), 0) + textureLod(picture, uv + t * vec2(0.4, -1.1), 0) +
        textureLod(picture, uv + t * vec2(1.1, 0.4), 0) + textureLod(picture, uv + t * vec2(-0.4, 1.1), 0));
}
