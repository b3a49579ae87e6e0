using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Keeps a page's own chips just left of the currency bar, whose width changes with the amounts.</summary>
public sealed class CurrencyBarAnchor : Component
{
    private const float Gap = 14;

    protected override void LateUpdate()
    {
        BalancePanel bar = UIManager.instance.balances;
        RectTransform own = (RectTransform)transform, row = (RectTransform)bar.Row.transform, first = bar.Cash.Button.GetButtonRectTransform();
        float x = row.anchoredPosition.X - (row.rect.Max.X - first.localPosition.X - first.rect.Min.X) - Gap;
        if (own.anchoredPosition.X != x) own.anchoredPosition = own.anchoredPosition with { X = x };
    }
}
