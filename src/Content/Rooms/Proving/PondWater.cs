using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>Still water between trees: it mirrors them and the sky, broken by slow ripples.</summary>
internal static class PondWater
{
    public static readonly Material Surface = new(new Shader("Pond", """
        void finish(inout Surface s)
        {
            vec3 toEye = normalize(eye.xyz - worldWear.xyz);
            vec2 at = worldWear.xz + 0.35 * noise(vec3(worldWear.xz * 1.7, eye.w * 0.15)), slope = vec2(0);
            float wave = 4.5;
            for (int i = 0; i < 6; i++)
            {
                vec2 along = vec2(cos(i * 2.4), sin(i * 2.4));
                slope += along * cos(dot(at, along) * wave + eye.w * (1 + 0.25 * wave) + i * 1.7);
                wave *= 1.5;
            }
            vec3 up = normalize(vec3(slope.x * 0.014, 1, slope.y * 0.014)), seen = reflect(-toEye, up);

            // The wood's edge all around, lower than its trees look from here: a player seldom looks down steeply enough to see the sky above them.
            float turn = atan(seen.z, seen.x), crown = noise(vec3(turn * 6, 0, 3)), rise = seen.y / length(seen.xz);
            vec3 wood = mix(vec3(0.05, 0.06, 0.02), vec3(0.20, 0.11, 0.03), noise(vec3(turn * 9, rise * 4, 8))) * (0.6 + rise),
                sky = mix(vec3(0.62, 0.68, 0.74), vec3(0.24, 0.37, 0.56), clamp(seen.y * 1.3, 0, 1));
            float open = smoothstep(-0.05, 0.05, rise - 0.1 - 0.5 * crown), away = 1 - max(dot(up, toEye), 0);
            s.emission = mix(vec3(0.020, 0.024, 0.016), mix(wood, sky, open), 0.12 + 0.88 * away * away * away);
            s.base = vec3(0);
            s.metal = 0;
            s.rough = 1;
        }
        """), "water");
}
