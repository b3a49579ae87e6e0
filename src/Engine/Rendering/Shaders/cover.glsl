#ifdef COVERED
uniform sampler2D cover; // as large as the target, its colours multiplied by its alpha

vec4 covered(vec4 c)
{
    vec4 over = texelFetch(cover, ivec2(gl_FragCoord.xy), 0);
    return over + c * (1 - over.a);
}
#else
vec4 covered(vec4 c) { return c; }
#endif
