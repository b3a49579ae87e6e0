in vec2 uv;
in vec4 color;
out vec4 result;
uniform sampler2D image;
uniform vec4 options; // 1 if the texture is premultiplied; 1 for its colours, 0 for its silhouette

void main()
{
    vec4 c = texture(image, uv);
    result = color * vec4(mix(vec3(c.a), c.rgb * mix(c.a, 1.0, options.x), options.y), c.a);
}
