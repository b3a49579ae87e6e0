using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.UIModules.UIElements;

namespace Tolerance.Content.Screens;

/// <summary>Widgets and layout constants shared by many pages.</summary>
internal static class PageWidgets
{
    /// <summary>Top edge of a full page's content.</summary>
    public const float Top = 152;
    /// <summary>Width of a page's right-hand panel.</summary>
    public const float SideWidth = 468;

    private static readonly Sprite RarityGradient = Ramp();

    /// <summary>The back button and the page title.</summary>
    public static (Button Back, Text Title) Header(Transform page, string title)
    {
        // In a row, so that the title moves to the margin while there is no way back.
        var row = Widgets.Group(page, "Header").At(Corner.TopLeft, Style.MarginSide, Style.MarginTop, 996, 72).sceneObject.AddComponent<HorizontalLayout>();
        (row.controlSize, row.spacing) = (false, 24);
        Button back = Widgets.BackButton(row.transform, title + " Back Button");
        return (back, Widgets.Label(row.transform, "Title", title, Style.ScreenTitle).At(Corner.TopLeft, 0, 0, 900, 72));
    }

    /// <summary>Gives a click to a control whose action makes no sound of its own.</summary>
    public static T Clicking<T>(this T control) where T : Selectable
    {
        var heard = control.sceneObject.AddComponent<ButtonSFX>();
        (heard.audioSource, heard.onClickSound) = (AudioManager.instance.sfxPlayer, AudioManager.instance.button1SFX);
        return control;
    }

    /// <summary>The selection highlight, drawn under a tile's content. Initially hidden.</summary>
    public static SceneObject SelectionHighlight(Plate plate)
    {
        Plate chosen = Widgets.SelectedEdge(plate.transform, "Chosen", plate.cut);
        chosen.color = Style.SelectedVeil;
        chosen.sceneObject.SetActive(false);
        return chosen.sceneObject;
    }

    /// <summary>A gradient from a tile's lower edge, tinted with the rarity colour.</summary>
    public static Image Rarity(Plate plate, float alpha = 0.24f)
    {
        Image tint = Widgets.Add<Image>(plate.transform, "Rarity").Filling(2, 2, 2, 2);
        (tint.raycastTarget, tint.sprite, tint.cut, tint.color) = (false, RarityGradient, MathF.Max(0, plate.cut - 1), Color.white.WithAlpha(alpha));
        return tint;
    }

    public static Image FittedImage(Transform parent, string name)
    {
        Image image = Widgets.Add<Image>(parent, name);
        (image.raycastTarget, image.preserveAspect) = (false, true);
        return image;
    }

    /// <summary>An icon as an image, so that its sprite can be swapped later.</summary>
    public static Image IconImage(Transform parent, string icon, Color? color = null)
    {
        Image mark = FittedImage(parent, icon);
        (mark.sprite, mark.color) = (Icons.Sprite(icon), color ?? Style.Text1);
        return mark;
    }

    /// <summary>A progress bar that fills from the left.</summary>
    public static Image ProgressBar(Transform parent, string name, Color? color = null)
    {
        Plate track = Widgets.Add<Plate>(parent, name + " Track");
        (track.raycastTarget, track.color) = (false, Style.Track);
        Image fill = Widgets.Add<Image>(track.transform, name).Filling();
        (fill.raycastTarget, fill.fillMethod, fill.color) = (false, FillMethod.Horizontal, color ?? Style.Text1);
        return fill;
    }
    /// <summary>The track of a bar made by <see cref="ProgressBar"/>, for positioning it.</summary>
    public static RectTransform Track(Image fill) => (RectTransform)fill.transform.parent!;

    /// <summary>A horizontal layout that doesn't stretch its children.</summary>
    public static HorizontalLayout Row(Transform parent, string name, float spacing, Vector2 alignment)
    {
        var row = Widgets.Group(parent, name).sceneObject.AddComponent<HorizontalLayout>();
        (row.spacing, row.alignment, row.stretch) = (spacing, alignment, false);
        return row;
    }

    /// <summary>A button with its action on the left and the price on the right.</summary>
    public static (Button Button, Text Price) PriceButton(Transform parent, string name, string verb, bool main = false, string? icon = null)
    {
        Button button = Widgets.BareButton(parent, name, main ? ButtonSkin.Main : ButtonSkin.Dark);
        button.costly = true;
        Color color = main ? Style.OnBone : Style.Text1;
        Transform plate = button.plate!.transform;
        Text label = Widgets.Label(plate, "Label", verb, Style.Button with { size = main ? 30 : 26, align = TextAlign.Left }, color)
            .Filling(icon is null ? 34 : 80, 0, 150, 0);
        Text price = Widgets.Label(plate, "Price", "",
            Style.Value with { size = main ? 34 : 28, align = TextAlign.Right, sprites = main ? SpriteSet.OnLight : null }, color).Filling(120, 0, 34, 0);
        button.content = icon is null ? [label, price] : [label, price, Widgets.Icon(plate, icon, color).At(Corner.Left, 32, 0, 32, 32)];
        return (button, price);
    }

    /// <summary>A popup's only button, aligned right.</summary>
    public static Button OnlyButton(VerticalLayout popup, string name, string text)
    {
        Button button = Shell.Popups.PopupButton(Shell.Popups.ButtonRow(popup.transform), name, text, main: true);
        button.GetComponent<LayoutElement>()!.flexible = Vector2.Zero;
        return button;
    }

    /// <summary>An area on which the player drags to turn a gun. It fills its parent.</summary>
    public static SwipeDetector TurnArea(Transform parent, string name)
    {
        const float degreesPerPixel = 0.4f; // at a height of 1080
        var area = Widgets.Add<HitArea>(parent, name).Filling().sceneObject.AddComponent<SwipeDetector>();
        area.swipeForce = degreesPerPixel;
        return area;
    }

    /// <summary>An empty rectangle that marks where the 3D subject is shown.</summary>
    public static RectTransform Frame(Transform page, string name) => Widgets.Group(page, name);

    private static Sprite Ramp()
    {
        const int height = 64;
        const float end = 0.7f;
        var ramp = new PixelTexture(1, height);
        for (int row = 0; row < height; row++) ramp.Pixels[row] = Color.white.WithAlpha(Math.Clamp(1 - (1 - row / (height - 1f)) / end, 0, 1)).ToRgba32();
        return new Sprite(ramp);
    }
}
