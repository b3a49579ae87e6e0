layout(location = 0) in vec2 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
uniform vec4 place[3]; // where a step to the right, a step down and the first pixel lead
out vec2 uv;
out vec4 colour;

void main()
{
    uv = vertexUv;
    colour = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
    gl_Position = vertexPosition.x * place[0] + vertexPosition.y * place[1] + place[2];
}
