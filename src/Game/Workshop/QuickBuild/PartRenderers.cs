/*
 * Pairs each renderer of a part with the shared materials it had at construction, so that shading
 * can swap in altered copies and later put the same array back. The list is fixed from then on, so
 * a different model needs a new instance.
 */
using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>How quick build draws a part.</summary>
public enum PartShading { Normal, Highlighted, Silhouette }

/// <summary>The renderers of one part, shaded through temporary copies of their materials.</summary>
public sealed class PartRenderers
{
    private const float SilhouetteBrightness = 0.12f;
    private static readonly Color Glow = new(0.04f, 0.3f, 0.3f);

    private readonly (MeshRenderer Renderer, Material[] Materials)[] pieces;
    private PartShading shading;

    public PartRenderers(PartModel? model) =>
        pieces = [.. (model?.OwnRenderers() ?? []).Select(static renderer => (renderer, renderer.sharedMaterials))];

    public void Shade(PartShading wanted)
    {
        if (shading == wanted) return;
        // Set before the loop because Shaded reads this field, not the argument.
        shading = wanted;
        foreach ((MeshRenderer renderer, Material[] materials) in pieces)
            if (renderer.IsAlive() && materials[0].shader != Shader.lens)
                renderer.sharedMaterials = wanted == PartShading.Normal ? materials : Array.ConvertAll(materials, Shaded);
    }

    private Material Shaded(Material original)
    {
        Material copy = Util.WithGlow(original, shading == PartShading.Highlighted ? Glow : Color.black);
        // The alpha stays as it was and the colour keeps 12 percent of its strength, so a channel
        // of 0.5 becomes 0.06.
        if (shading == PartShading.Silhouette) copy.color = Color.Lerp(Color.black, copy.color, SilhouetteBrightness).WithAlpha(copy.color.a);
        return copy;
    }

    /// <summary>The box around the visible pieces, after a transformation from world space.</summary>
    public Bounds? Measure(in Matrix4x4 fromWorld)
    {
        // Stays null when no piece is active with a mesh, which differs from a box of size zero.
        Bounds? all = null;
        foreach ((MeshRenderer renderer, _) in pieces)
        {
            if (!renderer.sceneObject.activeInHierarchy || renderer.mesh is not { } mesh) continue;
            Bounds own = mesh.bounds.Transform(renderer.transform.localToWorld * fromWorld);
            all = all?.Including(own) ?? own;
        }
        return all;
    }
}
