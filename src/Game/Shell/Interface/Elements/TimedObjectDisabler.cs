using System.Collections;

namespace Tolerance.Game;

/// <summary>Hides its object after a while: each time it appears, or only the first time.</summary>
public sealed class TimedObjectDisabler : Component
{
    public bool everyEnable = true;
    public float timer = 0.5f;
    private bool done;

    protected override void OnEnable()
    {
        if (everyEnable || !done) StartRoutine(HideLater());
        done = true;
    }
    private IEnumerator HideLater()
    {
        yield return new WaitSeconds(timer);
        sceneObject.SetActive(false);
    }
}
