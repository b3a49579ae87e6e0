// A small blur that fills the gaps between the bokeh samples.
in vec2 uv;
out vec4 result;
uniform sampler2D source;

void main()
{
    vec2 t = 1 / vec2(textureSize(source, 0));
    result = 0.25 * (textureLod(source, uv + t * vec2(-1.1, -0.4), 0) + textureLod(source, uv + t * vec2(0.4, -1.1), 0) +
        textureLod(source, uv + t * vec2(1.1, 0.4), 0) + textureLod(source, uv + t * vec2(-0.4, 1.1), 0));
}
