// What all shaders of a camera's picture share.
layout(std140) uniform Frame
{
    mat4 toClip, toShadow;
    vec4 eye;         // place of the camera; seconds, for living finishes
    vec4 key;         // direction towards the sun, or place of the lamp; 1 for a lamp
    vec4 keyLight;    // colour; 1 / square of its reach
    vec4 keyCone;     // where the lamp points; cosine where its light begins to fade
    vec4 keyShadow;   // bias, fade of the cone, 1 with shadows
    vec4 shadowTaps;  // two ways to the side in the shadow map, which make edges soft
    vec4 studio;      // cosine and sine of its turn, strength, number of blurring steps
    vec4 middle;      // what the studio stands around; 1 / its size
    vec4 screen;      // width, height, 1 / width, 1 / height
    vec4 haze;        // colour; its strength for each metre
    vec4 clip;        // near plane, far plane, tangents of half the field of view
};
