in vec2 uv;
in vec4 tint;
out vec4 result;
uniform sampler2D image;

void main()
{
    vec4 c = texture(image, uv);
    result = encodeHdr(tint * vec4(c.rgb * c.a, c.a));
}
