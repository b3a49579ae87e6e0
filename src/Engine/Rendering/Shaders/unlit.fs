// Unlit: texture times material colour times vertex colour.
centroid in vec4 normalOcclusion, color, surface;
in vec4 worldWear, patternDetail;
in vec2 textureUv;
out vec4 result;
uniform vec4 object[29];
uniform sampler2D baseMap;

void main()
{
    vec4 c = texture(baseMap, textureUv * object[12].xy + object[12].zw);
    result = encodeHdr(vec4(c.rgb * c.rgb * object[9].rgb * color.rgb * color.rgb, 1) * (c.a * object[9].w));
}
