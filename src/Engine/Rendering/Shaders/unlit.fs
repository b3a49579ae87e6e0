// Shines by itself, whatever the light.
centroid in vec4 worldWear, normalLight, placeGrain, colour, surface, uvs;
out vec4 result;
uniform vec4 object[29];
uniform sampler2D baseMap;

void main()
{
    vec4 c = texture(baseMap, uvs.xy * object[12].xy + object[12].zw);
    result = kept(vec4(c.rgb * c.rgb * object[9].rgb * colour.rgb * colour.rgb, 1) * (c.a * object[9].w));
}
