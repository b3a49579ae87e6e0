/*
 * Turns a hit on a collider into an impact sound and a pooled decal. The public Spawn overloads
 * unpack a raycast hit or a contact point and pass it to the private Spawn, which asks TryGetDecal
 * for a random template. TryGetDecal relies on TryGetDecals, which finds the candidates in the
 * mapping by terrain texture or physics material. PlaySound follows the same lookup but stops
 * before a decal is created.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Spawns impact decals.</summary>
public static class Decal
{
    private const float Volume = 0.7f;

    /// <summary>Picks a random decal for the surface at a point.</summary>
    public static bool TryGetDecal(out PoolObject? decal, DecalMapping? mapping, Collider other, Vector3 point)
    {
        // An empty candidate list gives null rather than a random pick, so the method then reports
        // failure.
        decal = TryGetDecals(out PoolObject[]? decals, mapping, other, point) && decals.Length > 0 ? Rng.Pick<PoolObject>(decals) : null;
        return decal.IsAlive();
    }

    public static bool TryGetDecals([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out PoolObject[]? decals,
        DecalMapping? mapping, Collider other, Vector3 point)
    {
        decals = null;
        if (mapping is null) return false;
        // Terrain is looked up by the texture at the hit point, since one collider can carry many
        // textures. Without a terrain manager or its detectors, the lookup falls through to the
        // physics material.
        if (other.sceneObject.tag == TNC.Terrain && Singleton<TerrainManager>.GetRuntimeInstance()?.GetTerrainTextureDetectors() is { } detectors)
        {
            // A detector for another terrain, or a texture without a mapping, moves the search on.
            // If none matches, the result is false and the physics material is not tried.
            foreach (TerrainTextureDetector detector in detectors)
                if (detector.GetTerrain()?.transform == other.transform && detector.GetActiveTexture(point) is { } texture
                    && (decals = mapping.FindFor(texture)) is not null)
                    return true;
            return false;
        }
        if (other.sharedMaterial is { } surface) decals = mapping.FindFor(surface);
        return decals is not null;
    }

    public static PoolObject? Spawn(DecalMapping? mapping, RaycastHit hitInfo) =>
        Spawn(mapping, hitInfo.collider, hitInfo.point, hitInfo.normal, hitInfo.transform);
    public static PoolObject? Spawn(DecalMapping? mapping, ContactPoint contactPoint) =>
        Spawn(mapping, contactPoint.otherCollider, contactPoint.point, contactPoint.normal, contactPoint.otherCollider.transform);

    /// <summary>Plays the hit's sound without leaving a decal.</summary>
    public static void PlaySound(DecalMapping? mapping, ContactPoint contactPoint)
    {
        if (TryGetDecal(out PoolObject? template, mapping, contactPoint.otherCollider, contactPoint.point)) PlaySound(template, contactPoint.point);
    }
    private static void PlaySound(PoolObject? template, Vector3 point)
    {
        // Silent when the template is not a DecalObject or has no sounds.
        if (template is DecalObject decal && decal.GetSounds() is { Length: > 0 } sounds) AudioSource.PlayAt(Rng.Pick<AudioClip>(sounds), point, Volume);
    }

    private static PoolObject? Spawn(DecalMapping? mapping, Collider surface, Vector3 point, Vector3 normal, Transform parent)
    {
        if (!TryGetDecal(out PoolObject? template, mapping, surface, point)) return null;
        // The sound comes from the template, so it plays even when there is no pool manager to
        // supply a decal.
        PlaySound(template, point);
        // The decal faces along the surface normal and is parented to what was hit, so that it
        // moves with it.
        PoolObject? decal = Singleton<PoolManager>.GetRuntimeInstance()?.CreateOrPop(template, point, Angles.Look(normal, Vector3.UnitY), parent);
        decal?.sceneObject.SetLayerRecursively(surface.sceneObject.layer); // so that the same cameras render surface and decal
        // Assigned on every spawn, so a reused decal does not keep following its previous surface.
        if (decal is DecalObject mark) mark.surface = surface;
        return decal;
    }
}
