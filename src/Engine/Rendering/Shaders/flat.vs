layout(location = 0) in vec2 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
uniform vec4 target; // 2 / width, 2 / height
out vec2 uv;
out vec4 colour;

void main()
{
    uv = vertexUv;
    colour = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
    vec2 p = vertexPosition * target.xy - 1;
    gl_Position = vec4(p.x, -p.y, 0, 1);
}
