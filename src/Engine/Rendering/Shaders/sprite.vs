layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
out vec2 uv;
out vec4 tint;

void main()
{
    uv = vertexUv;
    tint = vertexColor;
    gl_Position = viewProjection * vec4(vertexPosition, 1);
}
