// How far from the camera a depth stands for, and how much of a blur that is, in pixels across.
uniform vec4 lens; // distance that is sharp, blur in pixels far away, most pixels, 1 to leave alone what was there before

float distanceOf(float depth) { return clip.x * clip.y / (clip.y - depth * (clip.y - clip.x)); }
float blurOf(float depth)
{
    float d = distanceOf(depth);
    return depth < 1 || lens.w == 0 ? clamp((d - lens.x) / d * lens.y, 0, lens.z) : 0.0;
}
