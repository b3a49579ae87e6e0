in vec2 uv;
in vec4 colour;
out vec4 result;
uniform sampler2D picture;
uniform float multiplied; // 1 where the picture's alpha is already in its colours

void main()
{
    vec4 c = texture(picture, uv);
    result = colour * vec4(c.rgb * mix(c.a, 1.0, multiplied), c.a);
}
