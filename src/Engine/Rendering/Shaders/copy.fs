// A picture as it is, smaller or larger.
in vec2 uv;
out vec4 result;
uniform sampler2D picture;

void main() { result = textureLod(picture, uv, 0); }
