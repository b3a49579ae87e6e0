/*
 * Shows one tip after another for as long as the component is enabled or until Pause is called.
 * ShowTips starts the Show coroutine, either from OnEnable or, in manual mode, when other code
 * calls it. Each round picks a tip in order or at random, sets the text, and waits for the
 * fade-in, the tip's own time and the fade-out.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.UIModules.UIElements;

/// <summary>A loading tip and its display time in seconds.</summary>
public record struct Tip(string text, float time)
{
    public readonly string GetText() => text;
    public void SetText(string value) => text = value;
    public readonly float GetTime() => time;
    public void SetTime(float value) => time = value;

    /// <summary>Compares the text only.</summary>
    public readonly bool Equals(Tip other) => text == other.text;
    /// <summary>
    /// Hashes the text alone to agree with Equals; including the time would give equal tips
    /// different hashes.
    /// </summary>
    public override readonly int GetHashCode() => text.GetHashCode(StringComparison.Ordinal);
}

/// <summary>Cycles through tips on the loading screen.</summary>
public sealed class LoadingTips : Component
{
    public enum ShowMethod { Automatically, Manually }
    public enum FetchType { Sequental, Random }

    public ShowMethod showMethod;
    public FetchType fetchType = FetchType.Random;
    public Text text = null!;
    public Transition transition = null!;
    /// <summary>How many recent tips are excluded from the random pick.</summary>
    public int bufferSize;
    public Tip[] tips = [];
    /// <summary>
    /// Only PickRandom changes this queue, so recent tips stay excluded after a pause, whereas the
    /// sequential order starts again at index 0.
    /// </summary>
    private readonly Queue<Tip> buffer = [];
    [NotCloned] private CoroutineObject? showing;

    /// <summary>
    /// Must run before ShowTips or Pause, which use the object without a null check.
    /// </summary>
    protected override void Awake() => showing = new(this);
    protected override void OnEnable() { if (showMethod == ShowMethod.Automatically) ShowTips(); }
    protected override void OnDisable() => Pause();

    public void ShowTips() => showing!.Start(Show, force: true);
    public void Pause() => showing!.Stop();

    private IEnumerator Show()
    {
        // An empty array ends the routine before an index is used. The remainder wraps the index:
        // 3 tips give 0, 1, 2, 0.
        for (int index = 0; tips.Length > 0; index = (index + 1) % tips.Length)
        {
            Tip tip = fetchType == FetchType.Sequental ? tips[index] : PickRandom();
            text.text = tip.text;
            yield return transition.WaitForFadeIn();
            yield return new WaitSeconds(tip.time);
            yield return transition.WaitForFadeOut();
        }
    }

    private Tip PickRandom()
    {
        // Contains uses Tip.Equals, so tips with the same text count as one even if their times
        // differ. If the buffer covers every tip, the pick falls back to the whole array. With 3
        // different tips and a bufferSize of 2, only one is fresh after two picks, so the order
        // then repeats.
        Tip[] fresh = [.. tips.Where(tip => !buffer.Contains(tip))];
        Tip tip = Rng.Pick<Tip>(fresh.Length > 0 ? fresh : tips);
        // Trimmed after adding, so a bufferSize of 0 forgets the tip at once and allows immediate
        // repeats.
        buffer.Enqueue(tip);
        while (buffer.Count > bufferSize) buffer.Dequeue();
        return tip;
    }

    public ShowMethod GetShowMethod() => showMethod;
    public void SetShowMethod(ShowMethod value) => showMethod = value;
    public FetchType GetFetchType() => fetchType;
    public void SetFetchType(FetchType value) => fetchType = value;
    public Text GetTextComponent() => text;
    public void SetTextComponent(Text value) => text = value;
    public int GetBufferSize() => bufferSize;
    public void SetBufferSize(int value) => bufferSize = value;
    public Tip[] GetTips() => tips;
    public void SetTips(Tip[] value) => tips = value;
}
