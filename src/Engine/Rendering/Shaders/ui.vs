layout(location = 0) in vec2 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
uniform vec4 transform[3]; // x axis, y axis and origin in clip space
out vec2 uv;
out vec4 color;

void main()
{
    uv = vertexUv;
    color = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
    gl_Position = vertexPosition.x * transform[0] + vertexPosition.y * transform[1] + transform[2];
}
