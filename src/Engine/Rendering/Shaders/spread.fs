// Halves a picture softly; the first time it keeps only what is brighter than the eye can bear.
in vec2 uv;
out vec4 result;
uniform sampler2D light;
uniform vec4 step; // size of a source pixel, least light that glows

void main()
{
    vec2 t = step.xy;
    vec3 c = (texture(light, uv + t * vec2(-1, -1)).rgb + texture(light, uv + t * vec2(1, -1)).rgb +
        texture(light, uv + t * vec2(-1, 1)).rgb + texture(light, uv + t).rgb) * 0.25;
    float strongest = max(c.r, max(c.g, c.b));
    result = vec4(min(c * max(strongest - step.z, 0) / max(strongest, 0.001), 8), 1);
}
