// Quarters the picture. Blurred parts outweigh sharp ones, so that what is in front doesn't run into what is behind. Where only an earlier
// camera's picture is, the blur is -1.
out vec4 result;
uniform sampler2D light, depth;
//#lens

void main()
{
    ivec2 p = ivec2(gl_FragCoord.xy) * 4;
    vec4 sum = vec4(0);
    float total = 0, nearest = 1;
    for (int i = 0; i < 8; i++) // every other pixel, like a chess board
    {
        ivec2 at = min(p + ivec2((i & 1) * 2 + (i >> 1 & 1), i >> 1), textureSize(light, 0) - 1);
        float d = texelFetch(depth, at, 0).r, blur = blurOf(d);
        nearest = min(nearest, d);
        sum += vec4(texelFetch(light, at, 0).rgb, 1) * blur;
        total += blur;
    }
    result = total > 0 ? vec4(sum.rgb / total, total * 0.125) : vec4(0, 0, 0, -lens.w * floor(nearest));
}
