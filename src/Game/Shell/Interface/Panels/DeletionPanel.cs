/*
 * Puts two confirmations in front of the delegate given to Bind. Confirming First closes its plate
 * and swaps in Last; confirming Last starts the delegate's task. Keep on either plate closes that
 * plate and then hides the root, and Show begins again at First.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>One confirmation step of account deletion.</summary>
public sealed record DeletionQuestion(RectTransform Plate, Button Delete, Button Keep);

/// <summary>Asks for two confirmations before deleting an account.</summary>
public sealed class DeletionPanel
{
    private const float MoveSeconds = 0.25f;

    public required SceneObject Root { get; init; }
    public required DeletionQuestion First { get; init; }
    public required DeletionQuestion Last { get; init; }

    public void Bind(Func<Task> delete)
    {
        AudioManager audio = AudioManager.instance;
        First.Delete.OnClick(audio.PlayButton1SFX, () => First.Plate.DoExpandCloseUIAnimation(MoveSeconds, () => Show(Last, First)));
        // Starting the deletion hides neither plate nor root, so the panel stays up until Hide is
        // called.
        Last.Delete.OnClick(audio.PlayButton1SFX, () => delete().Forget("Deleting the account"));
        foreach (DeletionQuestion question in (DeletionQuestion[])[First, Last])
            question.Keep.OnClick(audio.PlayButtonBack, () => question.Plate.DoExpandCloseUIAnimation(MoveSeconds, Hide));
    }

    public void Show()
    {
        Root.SetActive(true);
        Show(First, Last);
    }

    public void Hide() => Root.SetActive(false);

    private static void Show(DeletionQuestion question, DeletionQuestion other)
    {
        // An earlier visit may have ended on Last, so the other plate is switched off first.
        other.Plate.SetActive(false);
        question.Plate.SetActive(true);
        question.Plate.DoExpandUIAnimation(MoveSeconds, null);
    }
}
