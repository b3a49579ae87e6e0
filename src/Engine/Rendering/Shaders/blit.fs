// Copies a texture with bilinear scaling.
in vec2 uv;
out vec4 result;
uniform sampler2D source;

void main() { result = textureLod(source, uv, 0); }
