/*
 * Creates the gun manager and starts filling its catalogue only if that has not happened yet, then
 * gives the scene its own environment light, which follows the camera with the requested
 * intensity.
 */
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>Common setup of the gun previews: the catalogue and studio lighting.</summary>
internal static class Studio
{
    public static void Begin(Transform scene, float intensity = 1)
    {
        if (!GunManager.Exists) Assets.Instantiate(GunManager.Address);
        if (GunManager.instance.allGunsData.Count == 0) GunManager.instance.Initialize().Forget("The gun catalogue");
        var studio = new SceneObject("Studio", scene).AddComponent<EnvironmentLight>();
        (studio.boxes, studio.followsCamera, studio.intensity) = (EnvironmentLight.ProductRig, true, intensity);
    }
}
