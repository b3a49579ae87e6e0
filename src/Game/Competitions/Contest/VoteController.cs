using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The vote slider: the handle is dragged toward a gun, and its place at the release decides.</summary>
public sealed class VoteController : Component, IPointerDown, IPointerUp, IDrag
{
    private const float IdleSeconds = 1.6f, IdleAmplitude = 26, ShrinkSeconds = 0.2f;
    private const int IdleLoops = 30;

    public RectTransform voteObj = null!, voteAreaRT = null!;
    public Text voteReminderText = null!;
    /// <summary>Left and right.</summary>
    public Button[] arrowKeys = [];
    /// <summary>The handle's offset from the centre that casts a vote: X for left, Y for right.</summary>
    public Vector2 voteThreshold = new(-220, 220);
    public float lerpSpeed = 10, remindInSeconds = 3;

    /// <summary>0 for the left gun, 1 for the right.</summary>
    public event Action<int>? Voted;
    [NotCloned] private Routine? reminder;
    private bool voted;
    private float? dragX;

    /// <summary>No vote has been cast, and the screen is open: a button that is held when it closes is released later.</summary>
    private bool canVote => !voted && isActiveAndEnabled;

    protected override void Start()
    {
        for (int i = 0; i < arrowKeys.Length; i++)
        {
            int side = i;
            arrowKeys[i].onClick.AddListener(() => Cast(side));
        }
    }

    /// <summary>Recentres the handle for the next vote.</summary>
    public void Reset()
    {
        (voted, dragX) = (false, null);
        Tween.Kill(voteObj);
        voteObj.SetActive(true);
        (voteObj.localScale, voteObj.anchoredPosition) = (Vector3.One, Vector2.Zero);
        voteObj.ShakeScale(0.1f, new(0.2f)).OnComplete(StartIdleSway);
        voteReminderText.alpha = 0;
        reminder?.Stop();
        reminder = StartRoutine(Remind());
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!canVote) return;
        reminder?.Stop();
        voteReminderText.alpha = 0;
        Tween.Kill(voteObj);
        voteObj.localScale = Vector3.One;
        AudioManager.instance.PlayButton4SFX();
        voteObj.anchoredPosition = new(PointerX(e), 0);
    }

    public void OnDrag(PointerEvent e) { if (canVote) dragX = PointerX(e); }

    public void OnPointerUp(PointerEvent e)
    {
        if (!canVote) return;
        dragX = null;
        if (!e.cancelled && GetVoteDirection() is { } side) Cast(side);
        else
        {
            Log.Info("No Vote");
            Reset();
        }
    }

    /// <summary>The side that the handle has been moved to; null between them.</summary>
    private int? GetVoteDirection()
    {
        float x = voteObj.anchoredPosition.X;
        return x < voteThreshold.X ? 0 : x > voteThreshold.Y ? 1 : null;
    }

    protected override void Update()
    {
        if (dragX is not { } target) return;
        float x = voteObj.anchoredPosition.X;
        voteObj.anchoredPosition = new(x + (target - x) * Math.Clamp(Time.deltaTime * lerpSpeed, 0, 1), 0);
    }

    private float PointerX(PointerEvent e)
    {
        float maxOffset = (voteAreaRT.width - voteObj.width) / 2;
        return Math.Clamp(voteAreaRT.ScreenToLocal(e.position).X - voteAreaRT.rect.Center.X, -maxOffset, maxOffset);
    }

    private void Cast(int side)
    {
        if (!canVote) return;
        voted = true;
        reminder?.Stop();
        voteReminderText.alpha = 0;
        Tween.Kill(voteObj);
        voteObj.TweenScale(0, ShrinkSeconds).OnComplete(() => voteObj.SetActive(false));
        AudioManager.instance.PlayVoteSFX();
        Voted?.Invoke(side);
    }

    /// <summary>Sways the handle as a hint until the player grabs it.</summary>
    private void StartIdleSway() => new Tween(IdleSeconds, Sway, target: voteObj, channel: "idle").SetEase(Ease.Linear).SetLoops(IdleLoops);
    private void Sway(float progress) => voteObj.anchoredPosition = new(-IdleAmplitude * MathF.Sin(progress * MathF.Tau), 0);

    private IEnumerator Remind()
    {
        yield return new WaitSeconds(remindInSeconds);
        Tweens.To(() => voteReminderText.alpha, voteReminderText.SetIMGAlpha, 1, 0.15f, voteReminderText, "alpha");
    }
}
