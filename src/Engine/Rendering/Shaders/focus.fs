// Lays the blurred picture over the sharp one, where things are out of focus.
in vec2 uv;
out vec4 result;
uniform sampler2D light, depth;
//#lens

void main()
{
    vec4 c = textureLod(light, uv, 0);
    result = vec4(c.rgb / max(c.a, 0.01), smoothstep(0.7, 5.0, blurOf(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r)) * min(1, c.a));
}
