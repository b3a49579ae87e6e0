layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexLight;
out vec2 uv;
out vec4 shine;

void main()
{
    uv = vertexUv;
    shine = vertexLight;
    gl_Position = toClip * vec4(vertexPosition, 1);
}
