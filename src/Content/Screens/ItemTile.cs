using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens;

/// <summary>
/// The shared tile for parts, finishes, reticles and offers: image, name, price, lock and unlock condition. Each kind of item uses the elements it needs.
/// </summary>
internal sealed class ItemTile
{
    public const float NameHeight = 44;
    public static readonly TextStyle NameStyle = Style.Hint with { size = 22, weight = FontWeight.SemiBold, minScale = 0.85f, ellipsis = true };

    public readonly Button button;
    public readonly SceneObject highlight;
    public readonly Image rarity, image, locked;
    public readonly Text name, condition;
    public SceneObject price = null!;
    public Text priceText = null!;

    /// <param name="filled">Whether the image is a swatch that fills the tile down to the name.</param>
    public ItemTile(string title, Vector2 size, bool filled = false)
    {
        button = Widgets.BareButton(null, title, Look, Style.CardCut);
        ((RectTransform)button.transform).SetSize(size);
        Plate plate = button.plate!;
        highlight = PageWidgets.SelectionHighlight(plate);
        rarity = PageWidgets.Rarity(plate, 0);
        image = PageWidgets.FittedImage(plate.transform, "Picture");
        image.preserveAspect = !filled;
        if (filled) image.Filling(3, 3, 3, NameHeight); else image.Filling(20, 14, 20, NameHeight - 2);
        name = Widgets.Label(plate.transform, "Name", "", NameStyle).AcrossBottom(16, 6, 24, 34);
        locked = PageWidgets.IconImage(plate.transform, "lock").At(Corner.TopRight, 12, 12, 28, 28);
        condition = Widgets.Label(plate.transform, "Condition", "", Style.Hint with { size = 22, weight = FontWeight.SemiBold, align = TextAlign.Right })
            .At(Corner.TopRight, 46, 10, 120, 32);
        locked.sceneObject.SetActive(false);
    }

    /// <summary>Adds a price tag over the image, to the right of the lock.</summary>
    public ItemTile WithPrice()
    {
        var row = Widgets.Group(button.plate!.transform, "Lock And Price").At(Corner.TopRight, 10, 10, 200, 34).sceneObject.AddComponent<HorizontalLayout>();
        (row.spacing, row.alignment) = (8, Vector2.UnitX);
        locked.transform.SetParent(row.transform);
        priceText = Widgets.Tag(row.transform, "Price", "", dark: true);
        price = priceText.transform.parent!.sceneObject;
        price.SetActive(false);
        return this;
    }

    public static readonly ButtonSkin Look =
        new(new(Style.Panel, Style.Line), new(Style.Ink6, Style.LineHover), new(Style.Ink8, Style.Line), new(Style.Ink8, Style.Line, Style.Text3));
}
