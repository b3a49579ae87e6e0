// A net over the whole target. Ways into the sky bend so little within a mesh that its corners are enough.
const ivec2 meshes = ivec2(24, 14); // as in Finisher.cs
uniform vec4 right, up, ahead; // the camera's axes; the colour overhead in their last parts

out vec3 way;
out vec2 onDome;

void main()
{
    int mesh = gl_VertexID / 6, corner = gl_VertexID - mesh * 6;
    ivec2 at = ivec2(mesh % meshes.x, mesh / meshes.x) + ivec2(corner == 1 || corner == 3 || corner == 4 ? 1 : 0, corner == 2 || corner >= 4 ? 1 : 0);
    vec2 p = vec2(at) / vec2(meshes) * 2 - 1, q = p * clip.zw;
    way = normalize(right.xyz * q.x + up.xyz * q.y + ahead.xyz);
    // The half sphere above lies in a disc whose middle is overhead; shapes keep their form there.
    onDome = way.xz * (0.47 / (1 + max(way.y, -0.06))) + 0.5;
    gl_Position = vec4(p, 1, 1);
}
