using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Playthrough;

/// <summary>A spectator camera for watching a character from the side.</summary>
internal sealed class SpectatorCamera : IDisposable
{
    private static readonly Vector3[] Offsets = [new(1.6f, 0.8f, -3.4f), new(-1.6f, 0.8f, -3.4f), new(3.4f, 0.8f, -0.8f), new(-3.4f, 0.8f, -0.8f),
        new(3, 0.8f, 1.6f), new(-3, 0.8f, 1.6f), new(0.8f, 0.9f, 3.4f)];
    /// <summary>Offsets from the character, front views first, to show the face, hands and gun.</summary>
    private static readonly Vector3[] Sides = [new(2.4f, 0.5f, 1.7f), new(-2.4f, 0.5f, 1.7f), new(2.9f, 0.6f, 0), new(-2.9f, 0.6f, 0),
        new(2.2f, 0.8f, -2), new(-2.2f, 0.8f, -2), new(0, 0.9f, -3), new(0.4f, 2.2f, -1.4f)];

    private readonly Camera camera = new SceneObject("Witness").AddComponent<Camera>();

    /// <param name="own">The player's camera, whose clear mode and colour settings are copied.</param>
    public SpectatorCamera(Camera own)
    {
        camera.cullingMask = ~(1 << Layers.Find(LNC.Weapon)); // hides the first-person arms
        (camera.fieldOfView, camera.minAspect, camera.clear, camera.farClip, camera.exposure, camera.saturation, camera.vignette, camera.depth) =
            (40, 16f / 9, own.clear, own.farClip, own.exposure, own.saturation, 0.3f, own.depth + 10);
    }

    public void Dispose() => SceneObject.Destroy(camera.sceneObject);

    /// <summary>Moves to the first offset with a clear view.</summary>
    public void StandBeside(Transform body) => Stand(body.position + new Vector3(0, 1, 0), Offsets);

    /// <summary>The same for a character that may be lying down; the offsets rotate with it.</summary>
    public void Follow(Transform body)
    {
        Vector3 chest = body.FindDeep("Chest")!.position;
        Stand(chest, Sides.Select(side => Vector3.Transform(side, body.rotation)));
    }

    private void Stand(Vector3 center, IEnumerable<Vector3> around)
    {
        Vector3 from = around.Select(position => center + position)
            .OrderBy(position => Physics.Linecast(position, center + Vector3.Normalize(position - center) * 0.6f, Layers.All, TriggerQuery.Ignore)).First();
        camera.transform.SetPositionAndRotation(from, Angles.Look(center - from, Vector3.UnitY));
    }
}
