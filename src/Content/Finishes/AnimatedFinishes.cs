using System.Globalization;
using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>
/// Animated finishes. Each is a shader snippet that shades a surface from its gun-space position in millimetres (x to the muzzle, y up) and the time in eye.w;
/// c0, c1, ... are the finish's colours in linear space.
/// </summary>
internal static class AnimatedFinishes
{
    /// <summary>Stone or ice bands that scroll along the gun, 150 mm every eight seconds.</summary>
    private const string Bands = """
        void finish(inout Surface s)
        {
            float along = s.position.x / 150 - eye.w / 8 + 0.22 * noise(s.position * 0.018) + 0.0016 * s.position.y;
            float broad = noise(vec3(along * 5, 1, 1)), narrow = noise(vec3(along * 21, 5, 2)), fine = noise(vec3(along * 60, 9, 3));
            s.base = mix(c1, c0, smoothstep(0.3, 0.65, broad));
            s.base = mix(s.base, c2, smoothstep(EDGE, EDGE + 0.08, narrow) * 0.9);
            s.base *= 0.8 + 0.4 * fine;
            s.metal = METAL;
            s.rough = ROUGH;
        }
        """;

    private static readonly Dictionary<CamoID, string> Sources = new()
    {
        [CamoID.SATURN_WAVE] = Bands.Replace("EDGE", "0.62"),
        [CamoID.ONYX_WAVE] = Bands.Replace("EDGE", "0.78"),

        [CamoID.THE_SUN] = """
            void finish(inout Surface s)
            {
                vec3 p = s.position * 0.04;
                float t = eye.w * 0.22, flow = noise(p + vec3(0, t, -t));
                float cells = noise(p * 3.4 + 2.6 * flow + vec3(t, 0, t * 1.7)), grains = noise(p * 9 + 3 * cells - t * 2);
                // Solar granulation: dark borders between the cells, and occasional flares.
                float net = smoothstep(0.02, 0.16, abs(cells - 0.5)), heat = 0.5 * flow + 0.35 * cells + 0.3 * grains;
                s.base = c0;
                s.emission = c0 + c1 * smoothstep(0.35, 0.72, heat) * (0.3 + 0.9 * net) + c2 * smoothstep(0.66, 0.85, heat) * net * 1.5;
                s.metal = 0;
                s.rough = ROUGH;
            }
            """,

        [CamoID.GALAXY] = """
            // One star layer: a star per grid cell, most of them too faint to see.
            float stars(vec2 p, float size, float rarity)
            {
                vec2 cell = floor(p / size), at = fract(p / size) - 0.5;
                float h = fract(sin(dot(cell, vec2(12.99, 78.23))) * 43758.55);
                at -= 0.6 * vec2(fract(h * 57.3), fract(h * 91.7)) - 0.3;
                float d = dot(at, at) * size * size;
                return step(rarity, h) * (exp(-d * 3.2) + 0.12 * exp(-d * 0.35)) * (0.65 + 0.35 * sin(eye.w * 2 + h * 900));
            }

            void finish(inout Surface s)
            {
                vec3 a = abs(s.normal);
                vec2 p = a.z > max(a.x, a.y) ? s.position.xy : a.y > a.x ? s.position.xz : s.position.zy;
                float t = eye.w;
                vec3 q = s.position * 0.015 + vec3(t * 0.02, 0, t * 0.015);
                float dust = noise(q + 1.6 * noise(q * 2.3 + 4)), lane = noise(q * 4.1 + 9);
                s.emission = c1 * smoothstep(0.34, 0.85, dust) + c2 * smoothstep(0.5, 0.9, dust * 0.7 + lane * 0.4) * 0.7;
                s.emission *= 1 - 0.55 * smoothstep(0.5, 0.75, lane);
                s.emission += c3 * (stars(p + vec2(t * 1.2, 0), 16, 0.45) * 1.5 + stars(p + vec2(t * 0.7, 31), 8, 0.6) * 0.7
                    + stars(p + vec2(t * 0.35, 77), 5, 0.6) * 0.35);
                s.base = c0;
                s.metal = 0;
                s.rough = ROUGH;
            }
            """,

        [CamoID.SINGULARITY] = """
            void finish(inout Surface s)
            {
                // A staggered grid of slowly rotating black holes.
                vec2 cell = vec2(104, 78), p = vec2(s.position.x, s.position.y + 22);
                p.x += 52 * mod(floor(p.y / cell.y + 0.5), 2);
                p -= cell * floor(p / cell + 0.5);
                float r = length(p), angle = atan(p.y, p.x);
                float swirl = noise(vec3(3.5 * cos(angle + 26 / (r + 5) + eye.w * 0.5), 3.5 * sin(angle + 26 / (r + 5) + eye.w * 0.5), r * 0.18 - eye.w * 0.3));
                float ring = exp(-abs(r - 14.5) * 1.3), disc = exp(-max(r - 15, 0) * 0.085) * step(14.5, r);
                float plane = exp(-abs(p.y + p.x * 0.22) * 0.55) * (1 - smoothstep(15, 40, r)) * smoothstep(8, 13, r);
                s.base = c0;
                s.emission = c1 * (ring * 2.2 + disc * swirl * swirl * 1.1 + plane * 1.4) + c2 * disc * swirl * 0.5;
                s.emission *= smoothstep(11.5, 14, r) + plane * 0.6;
                s.metal = 0;
                s.rough = ROUGH;
            }
            """,

        [CamoID.PULSE] = """
            void finish(inout Surface s)
            {
                float hills = noise(s.position * 0.014) * 9 + noise(s.position * 0.04 + 7) * 1.6, line = abs(fract(hills) - 0.5);
                float pixel = length(fwidth(s.position)), slope = fwidth(hills) / pixel;
                line = (1 - smoothstep(0.7, 0.8 + pixel, (0.5 - line) / slope)) * smoothstep(0.012, 0.03, slope);
                // A pulse travels along each contour line every two seconds, with a phase offset per line.
                float run = fract(s.position.x / 190 - eye.w / 2 + 0.37 * floor(hills + 0.5));
                float light = 0.13 + 1.7 * pow(run, 7);
                s.base = c0;
                s.emission = c1 * line * light;
                s.metal = METAL;
                s.rough = ROUGH;
            }
            """,

        [CamoID.CHARGER] = """
            void finish(inout Surface s)
            {
                // Chevron cells; a charge runs through them towards the muzzle every three seconds.
                float cell = (s.position.x + 0.45 * abs(s.position.y + 8)) / 13, at = fract(cell);
                float charge = fract(floor(cell) / 22 - eye.w / 3);
                float rib = smoothstep(0.16, 0.22, at) * (1 - smoothstep(0.88, 0.94, at)),
                    band = 1 - smoothstep(15.5, 17, abs(mod(s.position.y + 30, 44) - 22));
                float lit = smoothstep(0.25, 1.0, charge);
                s.base = mix(c0 * 0.6, c0 * 1.8, rib * band);
                s.emission = c1 * rib * band * (0.03 + lit * lit * 1.25);
                s.metal = METAL;
                s.rough = ROUGH + 0.25 * (1 - rib * band);
            }
            """,
    };

    public static Shader Make(CamoEntry entry)
    {
        string constants = string.Concat(entry.Colors.Select((color, i) => $"const vec3 c{i} = {Linear(color)};\n"));
        return new Shader(entry.CamoID.ToString(), constants + Sources[entry.CamoID]
            .Replace("METAL", Number(entry.Metallic)).Replace("ROUGH", Number(1 - entry.Smoothness)));
    }

    private static string Linear(string hex)
    {
        Color c = Color.Hex(hex);
        return $"vec3({Number(c.r * c.r)}, {Number(c.g * c.g)}, {Number(c.b * c.b)})";
    }

    private static string Number(float value) => value.ToString("0.0####", CultureInfo.InvariantCulture);
}
