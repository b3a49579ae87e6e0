in vec2 uv;
in vec4 shine;
out vec4 result;
uniform sampler2D picture;

void main()
{
    vec4 c = texture(picture, uv);
    result = kept(shine * vec4(c.rgb * c.a, c.a));
}
