// From the haze at the horizon to the colour overhead.
in vec2 uv;
out vec4 result;
uniform vec4 up;     // how much of "up" lies in the picture's right, up and forward
uniform vec4 zenith;

void main()
{
    vec3 way = normalize(vec3((uv * 2 - 1) * clip.zw, 1));
    result = vec4(mix(haze.rgb, zenith.rgb, sqrt(clamp(dot(way, up.xyz) * 1.2, 0, 1))), 1);
}
