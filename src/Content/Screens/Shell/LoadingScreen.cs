/*
 * Builds the loading screen and hands its parts to the shell as shell.loading, together with the
 * tables that give a name and picture for a scene or a menu page. The destination group holds the
 * picture, shades, place name and tip, while the two magazine indicators hang directly on the
 * screen. That lets the indicators show without the destination. Build leaves both the screen and
 * the destination inactive, so whoever shows the destination has to activate both.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The loading screen: the destination's name and image, and a tip.</summary>
internal static class LoadingScreen
{
    /// <summary>
    /// Shared by the place name and the tip, so that their left edges line up.
    /// </summary>
    private const float Left = 120;
    private static readonly Color Dim = new(0.42f, 0.42f, 0.42f);

    /// <summary>
    /// Filling this table reads no image, because Card wraps each load in a delegate. A scene needs
    /// an entry here to have a name and picture of its own.
    /// </summary>
    private static readonly Dictionary<SceneId, LoadingCard> Cards = new()
    {
        [SceneId.Menu] = Card("Main menu", "UPDATE"), [SceneId.Workshop] = Card("Workshop", "UPDATE"), [SceneId.RackRoom] = Card("Gun racks", "CONTEST"),
        [SceneId.Simulator] = Card("Simulator", "SOCIALSHARING"), [SceneId.Practice] = Card("Practice range", "PRACTICE"),
        [SceneId.Destruction] = Card("Destruction range", "RANGE2"),
        [SceneId.Moving] = Card("Quarry gallery", "EVENT_0"), [SceneId.Aimbot] = Card("Neon hall", "EVENT_1"), [SceneId.Melon] = Card("Melon farm", "EVENT_2"),
        [SceneId.Shrink] = Card("Test lab", "EVENT_3"), [SceneId.Pid] = Card("Shoot house", "EVENT_4"), [SceneId.Trials] = Card("Trials", "TRIALS"),
        [SceneId.Rooftop] = Card("Rooftop", "MAP_0"), [SceneId.Sniper] = Card("Quarry", "MAP_1"),
        [SceneId.ProvingGround] = Card("Proving ground", "PROVING"),
    };
    /// <summary>
    /// Keyed by menu page instead of scene, for pages that have no scene entry of their own in the
    /// table above or need another title. Pictures may repeat: Duels uses the same one as Rooftop.
    /// </summary>
    private static readonly Dictionary<GameArea, LoadingCard> PageCards = new()
    {
        [GameArea.GunSelection] = Card("Workshop", "UPDATE"), [GameArea.Contest] = Card("Build contest", "CONTEST"),
        [GameArea.WeeklyEvent] = Card("Weekly event", "WEEKLYEVENT"), [GameArea.Duels] = Card("PVP", "MAP_0"),
    };

    public static void Build(UIManager shell)
    {
        Plate screen = Widgets.Scrim(Canvas.Make("Loading Canvas", CanvasOrder.Loading, shell.transform).transform, Style.Ink9);
        RectTransform destination = Widgets.Group(screen.transform, "Way").Filling();
        RawImage image = Widgets.Add<RawImage>(destination, "Picture").Filling();
        (image.raycastTarget, image.color) = (false, Dim);
        // The shades are added after the picture and before the labels, so they darken the picture
        // and not the text.
        Shade.FromLeft(destination, 0.7f);
        Shade.FromBottom(destination);
        shell.loading = new()
        {
            Screen = screen.sceneObject.AddComponent<CanvasGroup>(), Destination = destination.sceneObject.AddComponent<CanvasGroup>(), Background = image,
            Cards = Cards, PageCards = PageCards,
            SceneName = Widgets.Label(destination, "Place", "", Style.Wordmark with { size = 72 }).At(Corner.BottomLeft, Left, 236, 1200, 90),
            IconMiddle = Magazine("Middle").At(Corner.Center, 0, 0, 120, 120).sceneObject,
            IconBottom = Magazine("Bottom").At(Corner.BottomRight, Style.MarginSide, Style.MarginBottom, 88, 88).sceneObject,
        };
        Tips(destination);
        destination.sceneObject.SetActive(false);
        screen.sceneObject.SetActive(false);

        LoadingMagazine Magazine(string name)
        {
            // The parent is the screen, not the destination: inside the destination an indicator
            // would vanish with it while that group is inactive or faded out.
            var magazine = Widgets.Add<LoadingMagazine>(screen.transform, name);
            (magazine.raycastTarget, magazine.color) = (false, Style.Text1);
            return magazine;
        }
    }

    private static void Tips(RectTransform destination)
    {
        // Each tip gets the same reading time, in seconds, whatever its length.
        const float readingSeconds = 4;
        // Starts with alpha 0, so no text shows until the transition fades it in. The box spans
        // 130 to 226 from the bottom, just under the place name, which starts at 236.
        Text line = Widgets.Label(destination, "Tip", "", Style.Body, Style.Text2.WithAlpha(0)).At(Corner.BottomLeft, Left, 130, 900, 96);
        var fade = line.sceneObject.AddComponent<SingleTransition>();
        (fade.element, fade.duration) = (line, 0.15f);
        var tips = line.sceneObject.AddComponent<LoadingTips>();
        (tips.text, tips.transition, tips.bufferSize) = (line, fade, 5);
        // The tips are copied into the component once, here; later changes to the table would not
        // reach it.
        tips.tips = [.. GameTables.Shipped.Texts.LoadingTips.Select(static tip => new Tip(tip, readingSeconds))];
    }

    /// <summary>The image is loaded on first use.</summary>
    private static LoadingCard Card(string name, string image) => new(name, () => EmbeddedImages.Load(image));
}
