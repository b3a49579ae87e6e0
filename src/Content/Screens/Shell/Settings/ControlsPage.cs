using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The key bindings, grouped by where they apply.</summary>
internal static class ControlsPage
{
    private const string Section = "Input", Idle = "Click a key to change it.",
        Waiting = "Press a key, or click again to bind the left mouse button. Esc cancels.";
    private const float KeyWidth = 230, Gap = 40, RowHeight = 66, HintHeight = 44;

    /// <param name="Id">Part of the binding's storage key: never change it.</param>
    /// <param name="Part">The part name within a composite binding.</param>
    private sealed record Binding(string Text, string Action, int Id, string Part = "")
    {
        public string Guid => $"c1f0a1d0-{Id:0000}-4c00-8a00-{Id:000000000000}";
    }

    private static readonly (string Heading, Binding[] Rows)[] Groups =
    [
        ("Weapon",
        [
            new("Fire", "Attack", 1),
            new("Aim", "Zoom", 2),
            new("Reload", "Reload", 3),
            new("Fire mode", "Switch Fire Mode", 4),
        ]),
        ("Movement",
        [
            new("Forward", "Movement Vertical", 12, "positive"),
            new("Back", "Movement Vertical", 13, "negative"),
            new("Left", "Movement Horizontal", 14, "negative"),
            new("Right", "Movement Horizontal", 15, "positive"),
            new("Jump", "Jump", 16),
            new("Crouch", "Crouch", 17),
            new("Sprint", "Sprint", 18),
            new("Walk", "Light Walk", 19),
        ]),
        ("Ranges",
        [
            new("Aim down sights", "Look Through Sight", 5),
            new("Second sight", "Look Through Second Sight", 6),
            new("Scope zoom", "Zoom Of The Sight", 7),
            new("Inspect", "Inspect Gun", 8),
            new("Accessory 1", "Accessory 1", 9),
            new("Accessory 2", "Accessory 2", 10),
            new("Accessory 3", "Accessory 3", 11),
            new("New target", "New Target", 40),
            new("Change range", "Other Ranges", 41),
            new("Open settings", "Open Settings", 42),
        ]),
        ("Proving ground",
        [
            new("Use (hold)", "Interact", 20),
            new("Holster", "Hide Item", 21),
            new("Drop weapon", "Toss Item", 22),
            new("Grab", "Grab Object", 23),
            new("Throw", "Throw Object", 24),
            new("Third person", "Look From Outside", 56),
            new("Primary 1", "Slot 1", 51),
            new("Primary 2", "Slot 2", 52),
            new("Sidearm", "Slot 3", 53),
            new("Melee", "Slot 4", 54),
            new("Grenades", "Slot 5", 55),
            new("Quick melee", "Quick Melee", 57),
            new("Quick grenade", "Quick Grenade", 58),
        ]),
    ];

    private static readonly (string, string)[] Reserved =
    [
        ("<Keyboard>/f1", "F1 shows the controls. Choose another key."), ("<Keyboard>/f11", "F11 toggles full screen. Choose another key."),
        ("<Keyboard>/escape", "Esc goes back. Choose another key."), ("<Keyboard>/backquote", "That key opens the console. Choose another key."),
    ];
    private static readonly (string, string)[] ReservedOnRanges = [.. Reserved, ("<Keyboard>/leftAlt", "Left Alt shows the cursor. Choose another key.")];

    public static RectTransform Build(SettingsManager settings, Transform inside, Transform options)
    {
        ScrollRect page = SettingsScreen.List(inside, "Controls", 8, RowHeight);
        page.viewport!.Filling(0, 0, 0, HintHeight);
        var hint = Widgets.Label(page.transform, "Controls Hint", Idle, Style.Hint with { anchor = TextAnchor.Bottom }, Style.Text2)
            .AcrossBottom(0, 0, 0, HintHeight).sceneObject.AddComponent<RebindHint>();
        var collisions = new SceneObject("Controls", options).AddComponent<ControlButtonsCollisionsHandler>();
        (collisions.collisionSolving, collisions.defaultColor) = (CollisionSolving.Swap, Style.Text1);

        List<ControlButtonsSettingsProcessor> processors = [];
        List<string> onRanges = [], onFoot = [];
        foreach ((string heading, Binding[] bindings) in Groups)
        {
            SettingsScreen.Heading(page.content!, heading);
            // Two columns, filled top to bottom.
            RectTransform table = Widgets.Group(page.content!, heading + " Keys");
            int rows = (bindings.Length + 1) / 2;
            table.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, rows * RowHeight);
            for (int i = 0; i < bindings.Length; i++)
            {
                ControlButtonsSettingsProcessor processor = Row(table, i / rows, i % rows, bindings[i]);
                bool onFootOnly = heading == "Proving ground" || heading == "Movement" && bindings[i].Action != "Movement Horizontal";
                processor.reservedControls = onFootOnly ? Reserved : ReservedOnRanges;
                if (onFootOnly) onFoot.Add(bindings[i].Action);
                else if (heading == "Ranges") onRanges.Add(bindings[i].Action);
                processors.Add(processor);
            }
        }
        // These are never used in the same place, so they may share a key.
        collisions.ignoreActions = [.. from range in onRanges from walk in onFoot select (range, walk)];
        settings.bindingProcessors = [.. processors];
        (hint.rows, hint.collisions) = ([.. processors], collisions);
        settings.resetControlsButton = Widgets.Button(page.content!, "Reset Controls", "Reset to defaults");
        settings.resetControlsButton.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 78);
        return (RectTransform)page.transform;

        ControlButtonsSettingsProcessor Row(RectTransform parent, int column, int row, Binding binding)
        {
            RectTransform cell = Widgets.Group(parent, binding.Text + " Row");
            (cell.anchorMin, cell.anchorMax, cell.pivot) = (new(column / 2f, 1), new((column + 1) / 2f, 1), new(0, 1));
            (cell.offsetMin, cell.offsetMax) = (new(column * Gap / 2, -(row + 1) * RowHeight), new((column - 1) * Gap / 2, -row * RowHeight));
            Widgets.Label(cell, "Label", binding.Text, Style.Label).Filling(0, 0, KeyWidth + 12, 0);
            Widgets.Hairline(cell).AcrossBottom(0, 0, 0, 2);
            Button key = Widgets.Button(cell, binding.Text + " Key", "").At(Corner.Right, 0, 0, KeyWidth, RowHeight - 14).Clicking();
            var rebinder = key.sceneObject.AddComponent<ControlButtonRebinder>();
            (rebinder.button, rebinder.collisionsDetector) = (key, collisions);
            var processor = SettingsScreen.AddProcessor<ControlButtonsSettingsProcessor>(options, binding.Text, Section, binding.Guid);
            (processor.actionName, processor.axisName) = (binding.Action, binding.Part);
            (processor.inputField, processor.rebinder) = (Widgets.LabelOf(key), rebinder);
            processor.inputField.fontSize = 22;
            return processor;
        }
    }

    /// <summary>The line under the list: what to do next, why a key was refused, or which actions share one.</summary>
    private sealed class RebindHint : Component
    {
        public ControlButtonsSettingsProcessor[] rows = [];
        public ControlButtonsCollisionsHandler collisions = null!;
        private Text label = null!;

        protected override void Awake()
        {
            label = GetComponent<Text>()!;
            foreach (ControlButtonRebinder rebinder in rows.Select(static row => row.rebinder))
            {
                rebinder.OnRebindWaitCallback += () => Show(Waiting, Style.Text1);
                rebinder.OnRebindCanceledCallback += _ => ShowState(Section);
                rebinder.Refused += reason => Show(reason, Style.Loss);
            }
        }

        protected override void OnEnable()
        {
            SettingsSystem.OnSaveCallback += ShowState; // after a new key, and after a reset
            ShowState(Section);
        }
        protected override void OnDisable() => SettingsSystem.OnSaveCallback -= ShowState;

        private void ShowState(string saved)
        {
            if (saved != Section) return;
            if (collisions.Collisions is [var (row, other), ..]) Show($"{NameOf(row)} and {NameOf(other)} share a key. Change one of them.", Style.Loss);
            else Show(Idle, Style.Text2);
        }
        private string NameOf(InputBindingField field) => Array.Find(rows, row => row.rebinder.field == field)!.sceneObject.name;

        private void Show(string text, Color color) => (label.text, label.color) = (text, color);
    }
}
