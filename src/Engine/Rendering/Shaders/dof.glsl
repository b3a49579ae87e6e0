// Linear depth, and the diameter of its circle of confusion (CoC) in pixels.
uniform vec4 focus; // focus distance, CoC at infinity, maximum CoC, 1 for a view over another

float linearDepth(float depth) { return clip.x * clip.y / (clip.y - depth * (clip.y - clip.x)); }
float circleOfConfusion(float depth)
{
    float d = linearDepth(depth);
    return depth != farDepth || focus.w == 0 ? clamp((d - focus.x) / d * focus.y, 0, focus.z) : 0.0;
}
