// Lays the blurred picture over the sharp one, where things are out of focus.
in vec2 uv;
out vec4 result;
uniform sampler2D light, depth;
//#lens

void main()
{
    float blur = blurOf(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r);
    vec2 t = screen.zw; // four taps smooth the turned discs' grain
    vec4 c = textureLod(light, uv + t * vec2(1.2, 0.4), 0) + textureLod(light, uv + t * vec2(-0.4, 1.2), 0) +
        textureLod(light, uv + t * vec2(-1.2, -0.4), 0) + textureLod(light, uv + t * vec2(0.4, -1.2), 0);
    result = vec4(c.rgb / max(c.a, 0.01), smoothstep(0.5, 3.0, blur) * min(1, c.a));
}
