/*
 * Runs one routine while the component is enabled, which inverts the active state of a single
 * object or of each object in a list. Disabling it stops the routine and leaves the lights as they
 * are.
 */
using System.Collections;

namespace Tolerance.Game;

/// <summary>Toggles lights at a fixed interval. No scene of the game uses it.</summary>
public sealed class StrobeLightController : Component
{
    public bool useMultipleFlashlights;
    public SceneObject? flashlightObj;
    public List<SceneObject> flashlightObjs = [];
    public float strobeSpeed = 0.5f;

    protected override void OnEnable() => StartRoutine(Strobe());
    protected override void OnDisable() => StopAllRoutines();

    private IEnumerator Strobe()
    {
        while (true)
        {
            // Waiting first puts the first toggle one interval after enabling.
            yield return new WaitSeconds(strobeSpeed);
            if (!useMultipleFlashlights) { flashlightObj?.SetActive(!flashlightObj.activeSelf); continue; }
            foreach (SceneObject lamp in flashlightObjs) lamp.SetActive(!lamp.activeSelf);
        }
    }
}
