layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec4 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in vec4 vertexSurface;   // metal, roughness, grain / 255, depth / 4
layout(location = 5) in vec4 vertexExposure;  // wear, light
layout(location = 6) in vec2 vertexLightUv;

uniform vec4 object[29];

centroid out vec4 worldWear, normalLight, placeGrain, colour, surface, uvs;
#if defined ROOM && defined KEY
centroid out vec4 inShadow; // of flat walls, worked out here instead of in every pixel
#endif

// Millimetres before each relief repeats.
const float tiles[12] = float[](800.0, 12.0, 30.0, 18.0, 60.0, 420.0, 1500.0, 100.0, 60.0, 900.0, 60.0, 60.0);

void main()
{
    vec4 p = vec4(vertexPosition, 1), n = vec4(vertexNormal.xyz, 0);
    worldWear = vec4(dot(object[0], p), dot(object[1], p), dot(object[2], p), vertexExposure.x);
    normalLight = vec4(dot(object[0], n), dot(object[1], n), dot(object[2], n), vertexExposure.y);
    float grain = floor(vertexSurface.z * 255 + 0.5), depth = vertexSurface.w * 4;
    // The depth of wood is the direction of its fibres, of everything else the height of the relief.
    float turn = grain == 5 ? depth : 0.0, height = grain == 5 ? 1.0 : depth;
    vec3 place = vec3(dot(object[3], p), dot(object[4], p), dot(object[5], p));
    placeGrain = vec4(place, grain + 0.1 + 0.2 * min(height, 3.9));
    colour = vertexColor;
    surface = vec4(vertexSurface.xy, vec2(cos(turn), sin(turn)) / tiles[int(grain)]);
    uvs = vec4(vertexUv, vertexLightUv);
#ifdef ROOM
    // Walls are flat: their relief can be laid out here instead of in every pixel.
    vec3 a = abs(vertexNormal.xyz);
    vec2 flatPlace = a.z >= a.x && a.z >= a.y ? place.xy : a.y >= a.x ? place.xz : place.zy;
    uvs.xy = mat2(surface.z, -surface.w, surface.w, surface.z) * flatPlace;
#ifdef KEY
    inShadow = toShadow * vec4(worldWear.xyz + normalLight.xyz * keyShadow.x, 1);
#endif
#endif
    gl_Position = toClip * vec4(worldWear.xyz, 1);
}
