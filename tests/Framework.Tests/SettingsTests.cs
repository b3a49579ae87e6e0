/*
 * Checks that settings are stored, applied, passed on to listeners and found again after a
 * restart, including rebound keys. StartProgram acts as the restart: it resets the world and reads
 * everything again from the same temporary folder, so only what reached the disk survives. Make
 * builds the widgets and receivers, which share a value when their section and guid are equal.
 * Most of them need a frame before they have loaded their value. The key tests get a whole page of
 * bindings from OpenControls.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Framework.Tests;

public sealed class SettingsTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so the folder exists when StartProgram
    /// uses it. xUnit creates a new object for each test case, so cases don't see each other's
    /// files.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("settings-").FullName;

    public SettingsTests() => StartProgram();
    /// <summary>
    /// The world is reset before its folder is deleted, so that no settings from this test are left
    /// to be written there.
    /// </summary>
    public void Dispose()
    {
        World.Reset();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// File names are in lower case even for a section called "Audio", so callers pass "audio"; the
    /// difference matters where the file system tells cases apart.
    /// </summary>
    private string FileOf(string section) => Path.Combine(folder, "Config", section + ".txt");

    /// <summary>
    /// Can be called several times in one test. The input map is built anew with its standard keys,
    /// so a changed key seen afterwards must have come from storage. Preferences and input must be
    /// ready before the settings are initialized.
    /// </summary>
    private void StartProgram()
    {
        World.Reset();
        Preferences.Open(Path.Combine(folder, "preferences.json"));
        var player = new InputActionMap("Player");
        player.Add(new InputAction("Reload", "<Keyboard>/r"));
        player.Add(new InputAction("Fire", "<Mouse>/leftButton"));
        // Shares R with Reload but has to be held, so the two don't count as a clash. Launcher and
        // Grab share F and are exempted in OpenControls instead.
        player.Add(new InputAction("Use", "<Keyboard>/r", "Hold"));
        player.Add(new InputAction("Launcher", "<Keyboard>/f"));
        player.Add(new InputAction("Grab", "<Keyboard>/f"));
        Assets.Register(InputReceiver.MapAddress, () => new InputActionAsset(player));
        InputReceiver.Asset = Assets.Load<InputActionAsset>(InputReceiver.MapAddress);
        InputReceiver.Asset.Enable();
        SettingsSystem.Initialize();
    }

    /// <summary>
    /// The guid serves both as the template's address and as the ID of the setting. The callback
    /// runs last and may change the ID, which is how a follower gets its own address but listens to
    /// another widget's value. The component returned belongs to the created instance, not
    /// necessarily to the one that the callback saw.
    /// </summary>
    private static T Make<T>(string section, string guid, Action<T> setUp) where T : Component, new()
    {
        T made = null!;
        SceneObject template = null!;
        Assets.RegisterTemplate(guid, () =>
        {
            made = (template = new SceneObject(guid)).AddComponent<T>();
            // The two base types have the same fields but are handled separately; a component that
            // is neither gets only what its callback sets.
            if (made is SettingsProcessor widget) (widget.section, widget.guid, widget.autoRemove) = (section, guid, false);
            if (made is SettingsReceiver follower) (follower.section, follower.guid, follower.autoRemove) = (section, guid, false);
            setUp(made);
            return template;
        });
        return Assets.Instantiate(guid).GetComponent<T>()!;
    }

    /// <summary>
    /// The file is prepared before the restart that reads it. Entries that nobody in the program
    /// knows must be kept, with their order and types, while a second line is dropped.
    /// </summary>
    [Fact]
    public void A_section_is_one_line_with_each_value_and_its_type()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(FileOf("audio"))!);
        File.WriteAllText(FileOf("audio"), """{"unknown":{"$content":"kept \u00e9","$type":"System.String"},"count":{"$content":3,"$type":"System.Int32"}}""" + "\nsecond line");
        StartProgram();
        SettingsSystem.AddValue("Audio", "one", 1f);
        SettingsSystem.AddValue("Audio", "part", 0.75f);
        SettingsSystem.AddValue("Audio", "on", true);
        SettingsSystem.SaveAll();
        StartProgram();
        // The float 1 is written as 1.0, and é comes back as an escape with upper-case digits.
        Assert.Equal("""{"unknown":{"$content":"kept \u00E9","$type":"System.String"},"count":{"$content":3,"$type":"System.Int32"},"one":{"$content":1.0,"$type":"System.Single"},"part":{"$content":0.75,"$type":"System.Single"},"on":{"$content":true,"$type":"System.Boolean"}}""" + "\n",
            File.ReadAllText(FileOf("audio")));
        Assert.Equal(["kept é", 3, 1f, 0.75f, true], SettingsSystem.Buffer["Audio"].Values);
        // Nothing was stored in this section, so it must not get a file.
        Assert.False(File.Exists(FileOf("general")));
    }

    /// <summary>
    /// The cases are JSON that breaks off, a list instead of an object, a type that isn't accepted
    /// and a text stored under a number type.
    /// </summary>
    [Theory, InlineData("{\"a\":"), InlineData("[1]"), InlineData("{\"a\":{\"$content\":1,\"$type\":\"System.Guid\"}}"),
        InlineData("{\"a\":{\"$content\":\"x\",\"$type\":\"System.Single\"}}")]
    public void A_corrupt_section_is_reset_and_can_be_saved_again(string content)
    {
        // Saving this section also creates the folder that the damaged file is written into below.
        // It shows later that one bad file doesn't harm the others.
        SettingsSystem.AddValue("Video", "kept", 5);
        SettingsSystem.Save("Video");
        StartProgram();
        File.WriteAllText(FileOf("general"), content);
        StartProgram();
        // The content is kept word for word in a second file, so that the player's settings can
        // still be recovered by hand.
        Assert.Equal(content, File.ReadAllText(FileOf("general") + ".damaged"));
        Assert.True(SettingsSystem.TryGetValue("Video", "kept", out _));
        SettingsSystem.AddValue("General", "new", 1);
        SettingsSystem.Save("General");
        StartProgram();
        Assert.True(SettingsSystem.TryGetValue("General", "new", out _));
    }

    [Fact]
    public void A_change_reaches_receivers_immediately_and_survives_a_restart()
    {
        (SliderSettingsProcessor widget, Follower follower) = Open();
        Assert.Equal((0.5f, 0.5f), (widget.slider.value, follower.heard));
        // No frame passes between this change and the check, so the follower must be told during
        // the assignment itself.
        widget.slider.value = 0.25f;
        Assert.Equal(0.25f, follower.heard);
        Assert.False(File.Exists(FileOf("general"))); // a dragged slider doesn't wait for the disk at each step
        // Nothing was saved explicitly, so the pending change has to reach the disk during the
        // restart.
        StartProgram();
        (widget, follower) = Open();
        Assert.Equal((0.25f, 0.25f), (widget.slider.value, follower.heard));
        widget.Restore();
        Assert.Equal((0.5f, 0.5f), (widget.slider.value, follower.heard));

        static (SliderSettingsProcessor, Follower) Open()
        {
            var slider = new SceneObject("Slider").AddComponent<Slider>();
            var widget = Make<SliderSettingsProcessor>("General", "shared", made => (made.slider, made.defaultValue) = (slider, 0.5f));
            // Registered as "other" because the widget already uses the address "shared"; its ID
            // is then changed so that both follow one value.
            var follower = Make<Follower>("General", "other", static made => made.guid = "shared");
            World.Frame();
            return (widget, follower);
        }
    }

    private sealed class Follower : SettingsReceiver
    {
        public float heard;
        /// <summary>
        /// Unboxing needs exactly a float; a double or an int would throw. The stored type must
        /// therefore survive the restart, and the default below is a float too.
        /// </summary>
        protected override void OnLoad(object value) => heard = (float)value;
        protected override object GetDefaultValue() => 0.5f;
    }

    [Fact]
    public void Rebinding_swaps_conflicting_keys_and_survives_a_restart()
    {
        Dictionary<string, Button> keys = OpenControls();
        var player = new ScriptedInput();
        keys["Reload"].Press();
        Assert.Equal(ControlButtonRebinder.Waiting, Shown("Reload"));
        // Escape cancels the waiting and must not become the new key, so the old one is shown
        // again.
        player.Key(KeyCode.Escape);
        World.Frame();
        Assert.Equal("R", Shown("Reload"));
        keys["Reload"].Press();
        player.Press(new(5), 0);
        World.Frame();
        // Fire had the left button, so it gets the R that Reload gave up. Without the swap both
        // would react to one click.
        Assert.Equal(("LEFT MOUSE", "R"), (Shown("Reload"), Shown("Fire")));

        // Nobody opens the page after this start.
        StartProgram();
        OpenControls();
        Assert.Equal(("<Mouse>/leftButton", "<Keyboard>/r"), (PathOf("Reload"), PathOf("Fire")));

        // Reads the label on the page, while PathOf reads the binding that the input system really
        // uses.
        string Shown(string action) => InputBindingsStore.InputBindingFields.Find(field => field.action.name == action)!.inputField.text;
        static string PathOf(string action) => InputReceiver.Asset.FindAction("Player/" + action)!.bindings[0].effectivePath;
    }

    // The launcher and grabbing may share a key, but neither with reloading.
    [Theory, InlineData("Reload", KeyCode.F), InlineData("Launcher", KeyCode.R)]
    public void Rebinding_swaps_every_row_that_would_clash(string action, KeyCode key)
    {
        Dictionary<string, Button> keys = OpenControls();
        var player = new ScriptedInput();
        keys[action].Press();
        player.Key(key);
        World.Frame();
        // The rows are listed in the order in which OpenControls made them.
        Assert.Equal(["Reload F", "Fire LEFT MOUSE", "Use R", "Launcher R", "Grab R"],
            InputBindingsStore.InputBindingFields.Select(static field => $"{field.action.name} {field.inputField.text}"));
    }

    [Fact]
    public void Clashing_keys_are_highlighted_until_one_of_them_changes()
    {
        Dictionary<string, Button> keys = OpenControls(CollisionSolving.Highlight);
        var player = new ScriptedInput();
        Rebind(KeyCode.R);
        // Use has R as well but isn't marked, because it has to be held.
        Assert.Equal((true, true, false), (IsHighlighted("Fire"), IsHighlighted("Reload"), IsHighlighted("Use")));
        // Both marks must go, including the one on Reload, whose own key never changed.
        Rebind(KeyCode.T);
        Assert.Equal((false, false), (IsHighlighted("Fire"), IsHighlighted("Reload")));

        void Rebind(KeyCode key)
        {
            keys["Fire"].Press();
            player.Key(key);
            World.Frame();
        }
        static bool IsHighlighted(string action) => InputBindingsStore.InputBindingFields.Find(field => field.action.name == action)!.inputField.color
            == ControlButtonsCollisionsHandler.GetRuntimeInstance()!.highlightColor;
    }

    /// <summary>
    /// A name that isn't among the choices selects nothing (-1) and leaves the graphics alone. It
    /// also stays in the file after saving, so it isn't replaced by a default.
    /// </summary>
    [Fact]
    public void A_stored_option_that_no_longer_exists_changes_nothing()
    {
        SettingsSystem.AddValue("Video", "shadows", "Splendid");
        ShadowDetail before = Graphics.shadows;
        var dropdown = new SceneObject("Choice").AddComponent<Dropdown>();
        Make<ShadowSettingsProcessor>("Video", "shadows", made => made.dropdown = dropdown);
        World.Frame();
        Assert.Equal((-1, before), (dropdown.value, Graphics.shadows));
        SettingsSystem.Save("Video");
        StartProgram();
        Assert.Contains("Splendid", File.ReadAllText(FileOf("video")));
    }

    [Fact]
    public void Full_screen_can_be_left_again()
    {
        var (mode, size) = (new SceneObject("Mode").AddComponent<Dropdown>(), new SceneObject("Size").AddComponent<Dropdown>());
        Make<DisplayModeSettingsProcessor>("Video", "mode", made => (made.dropdown, made.defaultValue) = (mode, "Windowed"));
        Make<ResolutionSettingsProcessor>("Video", "size", made => made.dropdown = size);
        World.Frame();
        // The size set while in full screen must not replace the window's own size, so leaving
        // brings back 1280 and not 1920. The dropdown has to follow although the mode was changed
        // outside it.
        Screen.ToggleFullScreen();
        Screen.SetSize(1920, 1080);
        Screen.ToggleFullScreen();
        Assert.Equal((WindowMode.Windowed, "Windowed", 1280), (Screen.mode, mode.options[mode.value], Screen.width));
    }

    /// <summary>
    /// Builds one row per action with a key button, a label and a rebinder, all using the same
    /// clash handler. The returned buttons let a test start a rebinding.
    /// </summary>
    private static Dictionary<string, Button> OpenControls(CollisionSolving solving = CollisionSolving.Swap)
    {
        var handler = new SceneObject("Clashes").AddComponent<ControlButtonsCollisionsHandler>();
        (handler.collisionSolving, handler.ignoreActions) = (solving, [("Launcher", "Grab")]);
        var keys = new Dictionary<string, Button>();
        foreach (string action in (string[])["Reload", "Fire", "Use", "Launcher", "Grab"])
        {
            Button key = keys[action] = new SceneObject(action).AddComponent<Button>();
            // Made before the row that refers to it. The added " press" keeps its address
            // different from the row's, which uses the plain action name.
            var rebinder = Make<ControlButtonRebinder>("", action + " press", made => (made.button, made.collisionsDetector) = (key, handler));
            Text label = new SceneObject(action + " label").AddComponent<Text>();
            Make<ControlButtonsSettingsProcessor>("Input", action, made => (made.actionName, made.inputField, made.rebinder) = (action, label, rebinder));
        }
        World.Frame();
        World.Frame();
        return keys;
    }

    [Fact]
    public void The_player_camera_applies_its_settings()
    {
        StartProgram();
        var eye = new SceneObject("Eye").AddComponent<FirstPersonCamera>();
        eye.camera = eye.sceneObject.AddComponent<Camera>();
        // Stored before any receiver exists, so the receivers have to fetch these values when they
        // load.
        SettingsSystem.AddValue("Video", "view", 70f);
        SettingsSystem.AddValue("Input", "soft", 25f);
        Make<FOVSettingsReceiver>("Video", "view", follower => follower.playerCamera = eye);
        Make<XSmoothInputReceiver>("Input", "soft", follower => follower.firstPersonCamera = eye);
        Make<XSensInputReceiver>("Input", "fast", follower => follower.pawnCamera = eye);
        Make<InvertVerticalRotationSettingsReceiver>("Input", "turned", follower => follower.pawnCamera = eye);
        World.Frame();
        // Smoothness is turned around: 25 stored gives 100 - 25 = 75. Nothing was stored for the
        // sensitivity and the inversion, so they show their defaults, 15 and false.
        Assert.Equal((70, 75, 15, false), (eye.camera.fieldOfView, eye.rotationSmooth.X, eye.sensitivity.X, eye.IsVerticalRotationInverted()));
        SettingsSystem.AddValue("Input", "turned", true);
        SettingsSystem.AddValue("Input", "soft", 150f);
        SettingsSystem.Save("Input");
        // 100 - 150 would be negative, so the smoothing stops at 0. Both changes have arrived
        // without another frame.
        Assert.Equal((0, true), (eye.rotationSmooth.X, eye.IsVerticalRotationInverted()));
    }
}
