using Tolerance.Backend.Data;
using Tolerance.Content.Guns;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms;

/// <summary>Things that stand about in rooms.</summary>
internal static class Props
{
    public static readonly Material Plain = new(Shader.lit, "as made");

    /// <summary>A gun as one still piece: its default parts, and whatever removable ones are named.</summary>
    public static MeshRenderer Gun(GunID gun, SceneObject parent, bool coarse = true, params string[] extras)
    {
        var kit = GunKits.All[gun.ToString()];
        var build = new List<(string, string)>();
        foreach (var category in GameTables.Shipped.PartKits[gun].Categories)
        {
            var part = category.GunParts.FirstOrDefault(p => extras.Contains(p.Shared ?? p.Id)) ?? (category.Removable ? null : category.GunParts[Math.Max(0, category.DefaultActivePartIndex)]);
            if (part != null) build.Add((category.PartCategory.ToString(), part.Shared ?? part.Id));
        }
        var pieces = kit.Assemble(build, coarse).Parts.SelectMany(fitted => fitted.Part.Pieces.Select(piece => (piece.Mesh, fitted.PlaceOf(piece))));
        var renderer = new SceneObject(gun.ToString(), parent.transform).AddComponent<MeshRenderer>();
        renderer.mesh = Mesh.From(pieces, gun.ToString());
        renderer.sharedMaterial = Plain;
        return renderer;
    }
}
