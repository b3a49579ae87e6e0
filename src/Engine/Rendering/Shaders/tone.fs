// From light to a picture: glow, exposure, film curve, grading.
in vec2 uv;
out vec4 result;
uniform sampler2D light, glow;
uniform vec4 mood; // exposure, vignette, saturation, strength of the glow

void main()
{
    vec4 c = texelFetch(light, ivec2(gl_FragCoord.xy), 0);
    vec2 p = uv - 0.5;
    vec3 x = (c.rgb + textureLod(glow, uv, 0).rgb * mood.w) * (mood.x * (1 - mood.y * dot(p, p) * 2.2));
    x = clamp(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14), 0, 1);
    x = mix(vec3(dot(x, vec3(0.21, 0.72, 0.07))), x, mood.z);
    float grain = fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))); // hides the steps of dark gradients
    result = vec4(sqrt(x) + (grain - 0.5) / 255, c.a);
}
