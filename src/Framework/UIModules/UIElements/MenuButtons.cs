using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.SceneManagement;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.UIModules.UIElements;

/// <summary>Hides or disables a load button until a target scene is set.</summary>
public sealed class SceneLoadButtonHandler : Component
{
    public enum InteractiveType { None, Hide, Disable }

    public InteractiveType interactiveType = InteractiveType.Disable;

    protected override void LateUpdate()
    {
        bool ready = SceneManager.GetTargetScene() >= 0;
        if (interactiveType == InteractiveType.Disable) GetComponent<Button>()!.interactable = ready;
        if (interactiveType != InteractiveType.Hide) return;
        // Hide with a canvas group: a deactivated object would no longer get LateUpdate.
        CanvasGroup group = sceneObject.GetOrAddComponent<CanvasGroup>();
        (group.alpha, group.interactable, group.blocksRaycasts) = (ready ? 1 : 0, ready, ready);
    }
}

/// <summary>Quits the game, after an optional fade.</summary>
public sealed class QuitButtonHandler : Component
{
    public Transition? transition;

    public void QuitGame() { if (transition.IsAlive()) StartRoutine(QuitLater()); else Quit(); }
    public static void Quit() => World.Quit();

    private IEnumerator QuitLater()
    {
        yield return transition!.WaitForFadeIn();
        Quit();
    }
}

/// <summary>Hover and click sounds of a control.</summary>
public sealed class ButtonSFX : Component, IPointerEnter, IPointerDown
{
    public AudioClip? onEnterSound, onClickSound;
    public AudioSource audioSource = null!;

    public void OnPointerEnter(PointerEvent e) => Play(onEnterSound);
    public void OnPointerDown(PointerEvent e) => Play(onClickSound);
    private void Play(AudioClip? sound) { if (GetComponent<Selectable>()?.IsInteractable() == true) audioSource.PlayOneShot(sound); }
}
