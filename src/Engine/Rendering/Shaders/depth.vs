layout(location = 0) in vec3 vertexPosition;
uniform vec4 object[3];

void main()
{
    vec4 p = vec4(vertexPosition, 1);
    gl_Position = toShadow * vec4(dot(object[0], p), dot(object[1], p), dot(object[2], p), 1);
}
