/*
 * Copies materials from the weapon's renderers to the matching renderers of the projectile. Plain
 * projectiles pair the two lists by index. Knives first select one blade and one hilt by child
 * index, then copy the materials for each.
 */
namespace VantorFPSRuntime.WeaponModules;

// Projectiles that match their weapon's appearance: arrows and thrown knives.
public partial class PhysicsBullet
{
    public virtual void ApplyBulletCamo(IReadOnlyList<Renderer> _renderersRef)
    {
        // Needs a source for each bullet renderer, otherwise nothing is copied; surplus sources
        // are ignored.
        if (bulletCamo is { } camo && _renderersRef.Count >= camo.bulletRenderers.Count) CopyMaterials(camo.bulletRenderers, _renderersRef);
    }

    public virtual void ApplyKnifeSetup(int _bladeActiveIndex, int _hiltActiveIndex, IReadOnlyList<Renderer> _bladeRenderersRef,
        IReadOnlyList<Renderer> _hiltRenderersRef)
    {
        if (bulletCamo is not { bladeParent: { } blades, hiltParent: { } hilts } camo || !camo.IsAKnife()) return;
        // Both indices are checked before anything changes, so a bad one leaves the previous look
        // intact.
        if (_bladeActiveIndex < 0 || _bladeActiveIndex >= blades.childCount || _hiltActiveIndex < 0 || _hiltActiveIndex >= hilts.childCount) return;
        SceneObject blade = blades.GetChild(_bladeActiveIndex).sceneObject, hilt = hilts.GetChild(_hiltActiveIndex).sceneObject;
        camo.SetupBullet(blade, hilt);
        // Also switches off the blade shown before, since a pooled knife may be reused with
        // another index.
        foreach (Transform part in blades.Children) part.sceneObject.SetActive(part.sceneObject == blade);
        foreach (Transform part in hilts.Children) part.sceneObject.SetActive(part.sceneObject == hilt);
        CopyMaterials(blade.GetComponentsInChildren<MeshRenderer>(), _bladeRenderersRef);
        CopyMaterials(hilt.GetComponentsInChildren<MeshRenderer>(), _hiltRenderersRef);
    }

    private static void CopyMaterials(IReadOnlyList<Renderer> parts, IReadOnlyList<Renderer> sources)
    {
        // Stops at the shorter list: 3 parts and 2 sources leave the third part unchanged.
        for (int i = 0; i < parts.Count && i < sources.Count; i++) parts[i].sharedMaterials = sources[i].sharedMaterials;
    }
}
