/*
 * Compares the colour jump across a finish texture's wrap-around edge with the jumps inside it,
 * and checks that the camo table is covered. Both tests rest on Painted, which supplies the cases
 * of one and the membership check of the other.
 */
using System.Numerics;
using Tolerance.Content.Finishes;

namespace Tolerance.Content.Tests.Finishes;

public class FinishTests
{
    public static TheoryData<CamoID> Painted =>
        [.. GameTables.Shipped.Camos.Camos.Where(c => c.Type != CAMO_TYPE.SHADER && c.CamoID != CamoID.DEFAULT).Select(c => c.CamoID)];

    /// <summary>A seam would show as a line on every gun.</summary>
    [Theory, MemberData(nameof(Painted))]
    public void A_finish_tiles_seamlessly(CamoID id)
    {
        FinishMaps maps = FinishCache.Maps(id)!;
        uint[] pixels = maps.BaseMap.Pixels;
        const int size = FinishMaps.Size;
        // Bore-aligned finishes have tiles taller than any gun, so they only wrap horizontally.
        float seam = MathF.Max(Step(size - 1, true), PatternCatalogue.Entries[id].OffsetY == 0 ? Step(size - 1, false) : 0);
        float roughest = 0;
        // Samples every third line and stops before the last, so the seam itself never raises the
        // limit it is measured against.
        for (int i = 0; i < size - 1; i += 3) roughest = MathF.Max(roughest, MathF.Max(Step(i, true), Step(i, false)));
        Assert.InRange(seam, 0, roughest * 1.25f + 0.01f);

        float Step(int line, bool across)
        {
            float sum = 0;
            for (int i = 0; i < size; i++)
                sum += across ? Apart(i * size + line, i * size + (line + 1) % size) : Apart(line * size + i, (line + 1) % size * size + i);
            return sum / size;
        }
        float Apart(int a, int b) => Vector3.Distance(Rgb(pixels[a]), Rgb(pixels[b]));
    }

    /// <summary>
    /// Red is in the lowest byte; the top byte is ignored, so alpha differences do not count.
    /// </summary>
    private static Vector3 Rgb(uint pixel) => new Vector3(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255) / 255;

    [Fact]
    public void Every_finish_has_a_pattern_or_a_shader() =>
        Assert.All(GameTables.Shipped.Camos.Camos.Skip(1), camo => Assert.True(
            camo.Type == CAMO_TYPE.SHADER ? FinishCache.Shader(camo.CamoID) != null : Painted.Contains(camo.CamoID), camo.CamoName));
}
