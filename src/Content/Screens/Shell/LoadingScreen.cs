using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The loading screen: the destination's name and image, and a tip.</summary>
internal static class LoadingScreen
{
    private const float Left = 120;
    private static readonly Color Dim = new(0.42f, 0.42f, 0.42f);

    private static readonly Dictionary<Place, LoadingCard> Cards = new()
    {
        [Place.Menu] = Card("Main menu", "UPDATE"), [Place.Workshop] = Card("Workshop", "UPDATE"), [Place.RackRoom] = Card("Gun racks", "CONTEST"),
        [Place.Simulator] = Card("Simulator", "SOCIALSHARING"), [Place.Practice] = Card("Practice range", "RANGE2"),
        [Place.Destruction] = Card("Destruction range", "RANGE2"),
        [Place.Moving] = Card("Quarry gallery", "EVENT_0"), [Place.Aimbot] = Card("Neon hall", "EVENT_1"), [Place.Melon] = Card("Melon farm", "EVENT_2"),
        [Place.Shrink] = Card("Test lab", "EVENT_3"), [Place.Pid] = Card("Shoot house", "EVENT_4"), [Place.Trials] = Card("Trials", "WEEKLYEVENT"),
        [Place.Rooftop] = Card("Rooftops", "MAP_0"), [Place.Sniper] = Card("Quarry valley", "MAP_1"), [Place.ProvingGround] = Card("Proving ground", "MAP_1"),
    };

    public static void Build(UIManager shell)
    {
        Plate screen = Widgets.Scrim(Canvas.Make("Loading Canvas", Order.Loading, shell.transform).transform, Style.Ink9);
        RectTransform way = Widgets.Group(screen.transform, "Way").Filling();
        RawImage picture = Widgets.Add<RawImage>(way, "Picture").Filling();
        (picture.raycastTarget, picture.color) = (false, Dim);
        Shade.FromLeft(way, 0.7f);
        Shade.FromBottom(way);
        shell.loading = new()
        {
            Screen = screen.sceneObject.AddComponent<CanvasGroup>(), Way = way.sceneObject.AddComponent<CanvasGroup>(), Picture = picture, Cards = Cards,
            PlaceName = Widgets.Label(way, "Place", "", Style.Wordmark with { size = 72 }).At(Corner.BottomLeft, Left, 236, 1200, 90),
            IconMiddle = Magazine("Middle").At(Corner.Center, 0, 0, 120, 120).sceneObject,
            IconBottom = Magazine("Bottom").At(Corner.BottomRight, Style.MarginSide, Style.MarginBottom, 88, 88).sceneObject,
        };
        Tips(way);
        way.sceneObject.SetActive(false);
        screen.sceneObject.SetActive(false);

        LoadingMagazine Magazine(string name)
        {
            var magazine = Widgets.Add<LoadingMagazine>(screen.transform, name);
            (magazine.raycastTarget, magazine.color) = (false, Style.Text1);
            return magazine;
        }
    }

    private static void Tips(RectTransform way)
    {
        const float readingSeconds = 4;
        Text line = Widgets.Label(way, "Tip", "", Style.Body, Style.Text2.WithAlpha(0)).At(Corner.BottomLeft, Left, 130, 900, 96);
        var fade = line.sceneObject.AddComponent<SingleTransition>();
        (fade.element, fade.duration) = (line, 0.15f);
        var tips = line.sceneObject.AddComponent<LoadingTips>();
        (tips.text, tips.transition, tips.bufferSize) = (line, fade, 5);
        tips.tips = [.. GameTables.Shipped.Texts.LoadingTips.Select(static tip => new Tip(tip, readingSeconds))];
    }

    /// <summary>The image is loaded on first use.</summary>
    private static LoadingCard Card(string name, string picture) => new(name, () => Photographs.Of(picture));
}
