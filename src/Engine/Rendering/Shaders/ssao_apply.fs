// Outputs the occlusion for multiplying onto the scene; four bilinear taps blur its noise.
in vec2 uv;
out vec4 result;
uniform sampler2D occlusion;

void main()
{
    vec2 t = screen.zw * 2;
    result = (textureLod(occlusion, uv + t * vec2(-0.5, -0.5), 0) + textureLod(occlusion, uv + t * vec2(1.5, -0.5), 0) +
        textureLod(occlusion, uv + t * vec2(-0.5, 1.5), 0) + textureLod(occlusion, uv + t * vec2(1.5, 1.5), 0)) * 0.25;
}
