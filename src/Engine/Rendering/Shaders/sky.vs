// A screen-filling grid, fine enough for view directions to be interpolated linearly.
const ivec2 cells = ivec2(24, 14); // as in SkyPass.cs
uniform vec4 right, up, forward; // camera axes, with the zenith colour in w

out vec3 direction;
out vec2 domeUv;

void main()
{
    int cell = gl_VertexID / 6, corner = gl_VertexID - cell * 6;
    ivec2 at = ivec2(cell % cells.x, cell / cells.x) + ivec2(corner == 1 || corner == 3 || corner == 4 ? 1 : 0, corner == 2 || corner >= 4 ? 1 : 0);
    vec2 p = vec2(at) / vec2(cells) * 2 - 1, q = p * clip.zw;
    direction = normalize(right.xyz * q.x + up.xyz * q.y + forward.xyz);
    // Stereographic projection of the upper hemisphere.
    domeUv = direction.xz * (0.47 / (1 + max(direction.y, -0.06))) + 0.5;
    gl_Position = vec4(p, farDepth, 1);
}
