using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A currency counter that counts to each new value. A change during the count snaps to the new value.</summary>
public sealed class Balance(string icon, Button button, Text label)
{
    private const float CountSeconds = 0.5f;
    private const string Counting = "count";
    /// <summary>Stored as a number, so that the formatted text never has to be parsed.</summary>
    private long shown;

    public Button Button => button;
    public Text Label => label;

    public void Show(string text)
    {
        if (!long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out long value)) return;
        bool wasCounting = Tween.IsTweening(label);
        Tween.Kill(label, Counting);
        if (wasCounting || shown == value) { Write(value); return; }
        long from = shown;
        new Tween(CountSeconds, t => Write(from + (long)Math.Round((value - from) * (double)t)), null, label, Counting).SetEase(Ease.Linear);
    }

    private void Write(long number)
    {
        shown = number;
        label.text = string.Create(CultureInfo.InvariantCulture, $"{icon}{number:N0}");
    }
}

/// <summary>The cash, gold and ticket counters shown over the pages that spend them.</summary>
public sealed class BalancePanel
{
    public required Canvas Canvas { get; init; }
    public required SceneObject Row { get; init; }
    public required Balance Cash { get; init; }
    public required Balance Gold { get; init; }
    public required Balance Tickets { get; init; }

    public void Bind(Action<ShopTab> openShop)
    {
        Gold.Button.onClick.AddListener(() => openShop(ShopTab.Gold));
        Cash.Button.onClick.AddListener(() => openShop(ShopTab.Cash));
        Tickets.Button.onClick.AddListener(() => openShop(ShopTab.Tickets));
    }

    public void Toggle(bool state)
    {
        Canvas.enabled = state;
        Row.SetActive(state);
    }

    public void ToggleButtons(bool state) => Gold.Button.enabled = Cash.Button.enabled = Tickets.Button.enabled = state;
}
