// Halves the picture. Blurred parts outweigh sharp ones, so that what is in front doesn't run into what is behind.
out vec4 result;
uniform sampler2D light, depth;
//#lens

void main()
{
    ivec2 p = ivec2(gl_FragCoord.xy) * 2;
    vec4 sum = vec4(0);
    float total = 0;
    for (int i = 0; i < 4; i++)
    {
        ivec2 at = p + ivec2(i & 1, i >> 1);
        float blur = blurOf(texelFetch(depth, at, 0).r);
        vec3 c = texelFetch(light, at, 0).rgb;
        sum += vec4(min(c, 12), 1) * blur;
        total += blur;
    }
    result = total > 0 ? vec4(sum.rgb / total, total * 0.25) : vec4(0);
}
