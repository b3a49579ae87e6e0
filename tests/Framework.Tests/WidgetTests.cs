/*
 * Runs small scenes in a HeadlessGame and checks how fades, sliders, number fields, materials,
 * loading tips and the crosshair behave. A test builds its widgets under a Canvas, imitates the
 * player by setting text, values or states, and lets time pass with Frame or Advance before it
 * looks at the result. The order matters, because many effects appear after a frame has run.
 * WidgetTests shares one game field among its tests' code, while CrosshairTests makes its own game
 * at the frame rate under test.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.Animation;
using VantorFPSRuntime.UIModules.UIElements.Crosshair;

namespace Tolerance.Framework.Tests;

public sealed class WidgetTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so every case starts with its
    /// own game, which Dispose ends.
    /// </summary>
    private readonly HeadlessGame game = new();
    public void Dispose() => game.Dispose();

    [Fact]
    public void A_panel_is_interactable_only_when_fully_faded_in()
    {
        CanvasGroup panel = null!;
        Assets.RegisterTemplate("Panel", () =>
        {
            panel = new SceneObject("Panel").AddComponent<CanvasGroup>();
            panel.sceneObject.AddComponent<GroupTransition>().group = panel;
            return panel.sceneObject;
        });
        var fade = Assets.Instantiate("Panel").GetComponent<GroupTransition>()!;
        // The assertions must look at the group that the instance's transition drives, so panel is
        // taken from fade and not left at what the factory assigned.
        panel = fade.group;
        game.Frame();
        Assert.True(panel.interactable);
        fade.FadeOut();
        game.Frame();
        Assert.False(panel.interactable);
        fade.FadeIn();
        // One frame of fading out is followed by 0.1 s of fading in, which must not be enough.
        // After 0.3 s more the alpha is exactly 1 and the panel takes input again.
        game.Advance(0.1f);
        Assert.False(panel.interactable);
        game.Advance(0.3f);
        Assert.Equal((true, 1f), (panel.interactable, panel.alpha));
    }

    /// <summary>
    /// The typed percentage is a share of the range 0 to 4. "150" would give 6, so the value stops
    /// at 4 and the field is rewritten as "100"; "50" gives 2; empty text counts as 0.
    /// </summary>
    [Theory, InlineData("150", 4, "100"), InlineData("50", 2, "50"), InlineData("", 0, "0")]
    public void A_typed_percentage_moves_the_slider(string typed, float value, string shown)
    {
        Canvas page = Canvas.Make("Page", 0);
        Slider slider = Widgets.Slider(page.transform, "Slider", 0, 4);
        slider.value = 1;
        InputField field = Widgets.Field(page.transform, "Number");
        var number = field.sceneObject.AddComponent<SliderField>();
        (number.slider, number.editNormalized, number.asPercent, number.decimalPoint) = (slider, true, true, 0);
        game.Frame();
        // The slider's 1 out of 4 shows as 25 percent, so the field takes over the slider's value
        // before anything is typed.
        Assert.Equal("25", field.text);
        // Setting the text silently and then invoking onEndEdit imitates typing followed by
        // leaving the field, so the slider has to react to the end of the edit.
        field.SetTextWithoutNotify(typed);
        field.onEndEdit.Invoke(typed);
        Assert.Equal((value, shown), (slider.value, field.text));
        // Also if the page closes meanwhile.
        slider.value = 1;
        // The field is selected and holds unconfirmed text when it is deactivated, and onEndEdit
        // is not invoked by the test. Since the slider was put back to 1, which none of the cases
        // expects, the same result proves that closing commits the text.
        field.Select();
        field.SetTextWithoutNotify(typed);
        field.sceneObject.SetActive(false);
        Assert.Equal((value, shown), (slider.value, field.text));
    }

    [Fact]
    public void A_slider_that_is_turned_round_is_filled_from_the_other_end()
    {
        Slider slider = Widgets.Slider(Canvas.Make("Page", 0).transform, "Slider");
        slider.value = 0.25f;
        // No frame runs between the change and the assertions, so the fill has to be laid out at
        // once. A quarter from the right covers 0.75 to 1, from the left 0 to 0.25.
        slider.fillsFromRight = true;
        Assert.Equal((0.75f, 1f), (slider.fill!.anchorMin.X, slider.fill.anchorMax.X));
        slider.fillsFromRight = false;
        Assert.Equal((0, 0.25f), (slider.fill.anchorMin.X, slider.fill.anchorMax.X));
    }

    /// <summary>
    /// Text that is out of bounds or not a number is replaced and written with one decimal: "1.5"
    /// becomes "1.0", "-" becomes "0.0". A number within bounds keeps its typed form, so "0.25" is
    /// not shortened even though decimalPoint is 1.
    /// </summary>
    [Theory, InlineData("1.5", "1.0"), InlineData("", "0.0"), InlineData("0.25", "0.25"), InlineData("-", "0.0")]
    public void A_number_stays_within_its_bounds(string typed, string kept)
    {
        InputField field = Widgets.Field(Canvas.Make("Page", 0).transform, "Number");
        // No frame runs before the edit ends, so the validator must be listening as soon as it has
        // been added.
        field.sceneObject.AddComponent<InputNumberValidator>().decimalPoint = 1;
        field.SetTextWithoutNotify(typed);
        field.onEndEdit.Invoke(typed);
        Assert.Equal(kept, field.text);
    }

    /// <summary>
    /// "120" is lowered to the maximum of 60, but text that does not count as a whole number
    /// empties the field. "075" is such a text: it is not read as 75 and lowered to 60.
    /// </summary>
    [Theory, InlineData("075", ""), InlineData("120", "60"), InlineData("45", "45"), InlineData("fast", "")]
    public void A_frame_rate_is_a_whole_number_up_to_the_maximum(string typed, string kept)
    {
        InputField field = Widgets.Field(Canvas.Make("Page", 0).transform, "Rate");
        field.sceneObject.AddComponent<InputFrameRateValidator>();
        field.SetTextWithoutNotify(typed);
        field.onEndEdit.Invoke(typed);
        Assert.Equal(kept, field.text);
    }

    [Fact]
    public void An_images_own_material_follows_the_parents_fade()
    {
        var page = Canvas.Make("Page", 0).sceneObject.AddComponent<SingleTransition>();
        Image first = Widgets.Add<Image>(page.transform, "First"), second = Widgets.Add<Image>(page.transform, "Second");
        (page.element, first.material, second.material) = (first, new(), null);
        // Both images are given the same material, so the test can tell whether a fade of the
        // first spills over to the second.
        second.material = first.material;
        var handler = first.sceneObject.AddComponent<UIShaderTransitionHandler>();
        // The handler is told which shader property carries the fade. It sits on the child, while
        // the transition it follows sits on the page above.
        handler.property = GraphicMaterial.Detail;
        game.Frame();
        page.FadeOut();
        game.Advance(0.5f);
        // After the fade the first image reads 0 and the second still 1, so the fade has to be
        // written to a material that the second image does not use.
        Assert.Equal((0f, 1f), (first.material!.GetFloat(GraphicMaterial.Detail), second.material!.GetFloat(GraphicMaterial.Detail)));
        page.FadeIn();
        game.Advance(0.5f);
        Assert.Equal(1, first.material.GetFloat(GraphicMaterial.Detail));
    }

    [Fact]
    public void A_tip_comes_again_only_after_others()
    {
        Text line = Widgets.Label(Canvas.Make("Page", 0).transform, "Tip", "", new TextStyle());
        var fade = line.sceneObject.AddComponent<SingleTransition>();
        (fade.element, fade.duration) = (line, 0.02f);
        var tips = line.sceneObject.AddComponent<LoadingTips>();
        (tips.text, tips.transition, tips.bufferSize, tips.tips) = (line, fade, 2, [new("a", 0.1f), new("b", 0.1f), new("c", 0.1f), new("d", 0.1f)]);
        tips.ShowTips();
        var seen = new List<string>();
        // Records the text when it differs from the last one recorded, so a tip that stays for
        // many frames is one entry.
        for (int i = 0; i < 600; i++)
        {
            game.Frame();
            if (seen.Count == 0 || seen[^1] != line.text) seen.Add(line.text);
        }
        // Without enough changes the loop below would pass with little or nothing to compare.
        Assert.True(seen.Count > 20);
        // Neighbours in the list differ by construction, so a window of three with three distinct
        // texts means that a tip did not return after just one other. With bufferSize 2 and four
        // tips, a, b, a would fail and a, b, c, a would pass.
        for (int i = 2; i < seen.Count; i++) Assert.Equal(3, seen[(i - 2)..(i + 1)].Distinct().Count());
    }
}

public sealed class CrosshairTests
{
    /// <summary>
    /// Stands in for the player, with a state the test can set freely. CompareState wants the exact
    /// state, HasState is content with one shared flag: for Sprinting | Zooming,
    /// CompareState(Sprinting) is false and HasState(Zooming) is true.
    /// </summary>
    private sealed class Shooter : Component, IPlayerState
    {
        public ControllerState controllerState = ControllerState.Idle;
        public ControllerState GetState() => controllerState;
        public bool CompareState(ControllerState state) => controllerState == state;
        public bool HasState(ControllerState state) => (controllerState & state) != 0;
    }

    /// <summary>
    /// The spreads must settle at the same values at both frame rates, so the movement may not
    /// depend on the number of frames.
    /// </summary>
    [Theory, InlineData(30), InlineData(144)]
    public void It_opens_with_the_player_marks_hits_and_hides_when_told(int framesPerSecond)
    {
        using var game = new HeadlessGame(framesPerSecond);
        Shooter shooter = null!;
        Crosshair crosshair = null!;
        // The ring gets a hideState and the hit mark does not, which is why zooming later hides
        // one and leaves the other.
        ShotgunCrosshairPreset ring = new() { hideState = ControllerState.Zooming }, hit = new();
        // The page is made below the shooter's transform, so the crosshair has the player state
        // among its parents. The factory also fills in the presets' elements, which exist once it
        // has run.
        Assets.RegisterTemplate("Shooter", () =>
        {
            var top = new SceneObject("Shooter").AddComponent<Shooter>();
            Canvas page = Canvas.Make("Page", 0, top.transform);
            (ring.element, hit.element) = (Widgets.Group(page.transform, "Ring"), Widgets.Group(page.transform, "Hit"));
            var made = page.sceneObject.AddComponent<Crosshair>();
            (made.crosshairPreset, made.hitPreset, made.hitHideValue) = (ring, hit, 1);
            return top.sceneObject;
        });
        shooter = Assets.Instantiate("Shooter").GetComponent<Shooter>()!;
        crosshair = shooter.sceneObject.GetComponentInChildren<Crosshair>()!;
        game.Advance(2);
        Assert.Equal(30, crosshair.spread, 0.5f);
        shooter.controllerState = ControllerState.Idle | ControllerState.Crouched; // no entry for both together
        game.Advance(1);
        // A state without a spread of its own must leave the crosshair at 30 instead of making it
        // jump or close.
        Assert.Equal(30, crosshair.spread, 0.5f);
        shooter.controllerState = ControllerState.Sprinting;
        game.Advance(2);
        Assert.Equal(120, crosshair.spread, 0.5f);

        // Searches inactive objects too, because the test asks for elements that are expected to
        // be hidden.
        SceneObject Element(string name) => shooter.sceneObject.GetComponentsInChildren<RectTransform>(includeInactive: true)
            .Find(rect => rect.sceneObject.name == name)!.sceneObject;
        Assert.Equal((true, false), (Element("Ring").activeSelf, Element("Hit").activeSelf));
        crosshair.ShowHitEffect(new(40, framesPerSecond));
        game.Frame();
        // Zooming is added to Sprinting, so the ring has to hide on a single flag within a
        // combined state.
        shooter.controllerState |= ControllerState.Zooming;
        game.Frame();
        Assert.Equal((false, true), (Element("Ring").activeSelf, Element("Hit").activeSelf));
        // The mark is given more time at 144 frames per second, 30 against 8, so the test requires
        // that it goes away at both rates but not equally fast.
        game.Advance(framesPerSecond > 60 ? 30 : 8);
        Assert.False(Element("Hit").activeSelf);
    }
}
