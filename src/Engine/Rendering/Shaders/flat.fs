in vec2 uv;
in vec4 colour;
out vec4 result;
uniform sampler2D picture;
uniform vec4 look; // 1 where the picture's alpha is already in its colours; how much of it is more than its shape

void main()
{
    vec4 c = texture(picture, uv);
    result = colour * vec4(mix(vec3(c.a), c.rgb * mix(c.a, 1.0, look.x), look.y), c.a);
}
