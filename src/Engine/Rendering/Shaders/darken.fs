// Lays the occlusion over the picture; four taps average away its grain.
in vec2 uv;
out vec4 result;
uniform sampler2D open;

void main()
{
    vec2 t = screen.zw * 2;
    result = (textureLod(open, uv + t * vec2(-0.5, -0.5), 0) + textureLod(open, uv + t * vec2(1.5, -0.5), 0) +
        textureLod(open, uv + t * vec2(-0.5, 1.5), 0) + textureLod(open, uv + t * vec2(1.5, 1.5), 0)) * 0.25;
}
