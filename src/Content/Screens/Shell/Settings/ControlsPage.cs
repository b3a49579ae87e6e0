using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Content.Screens.Shell;

/// <summary>Which key does what. A press on a key waits for another one.</summary>
internal static class ControlsPage
{
    private const string Section = "Input";
    private const float KeyWidth = 230, Gap = 40;

    private static readonly (string Text, string Action, string Part, string Guid)[] Lines =
    [
        ("Fire", "Attack", "", "c1f0a1d0-0001-4c00-8a00-000000000001"), ("Aim", "Zoom", "", "c1f0a1d0-0002-4c00-8a00-000000000002"),
        ("Reload", "Reload", "", "c1f0a1d0-0003-4c00-8a00-000000000003"), ("Way of firing", "Switch Fire Mode", "", "c1f0a1d0-0004-4c00-8a00-000000000004"),
        ("Through the sight", "Look Through Sight", "", "c1f0a1d0-0005-4c00-8a00-000000000005"),
        ("Through the second sight", "Look Through Second Sight", "", "c1f0a1d0-0006-4c00-8a00-000000000006"),
        ("Zoom of the sight", "Zoom Of The Sight", "", "c1f0a1d0-0007-4c00-8a00-000000000007"),
        ("Look at the gun", "Inspect Gun", "", "c1f0a1d0-0008-4c00-8a00-000000000008"),
        ("First accessory", "Accessory 1", "", "c1f0a1d0-0009-4c00-8a00-000000000009"),
        ("Second accessory", "Accessory 2", "", "c1f0a1d0-0010-4c00-8a00-000000000010"),
        ("Third accessory", "Accessory 3", "", "c1f0a1d0-0011-4c00-8a00-000000000011"),
        ("Forward", "Movement Vertical", "positive", "c1f0a1d0-0012-4c00-8a00-000000000012"),
        ("Back", "Movement Vertical", "negative", "c1f0a1d0-0013-4c00-8a00-000000000013"),
        ("Left", "Movement Horizontal", "negative", "c1f0a1d0-0014-4c00-8a00-000000000014"),
        ("Right", "Movement Horizontal", "positive", "c1f0a1d0-0015-4c00-8a00-000000000015"), ("Jump", "Jump", "", "c1f0a1d0-0016-4c00-8a00-000000000016"),
        ("Crouch", "Crouch", "", "c1f0a1d0-0017-4c00-8a00-000000000017"), ("Run", "Sprint", "", "c1f0a1d0-0018-4c00-8a00-000000000018"),
        ("Walk slowly", "Light Walk", "", "c1f0a1d0-0019-4c00-8a00-000000000019"), ("Use (hold)", "Interact", "", "c1f0a1d0-0020-4c00-8a00-000000000020"),
        ("Put away", "Hide Item", "", "c1f0a1d0-0021-4c00-8a00-000000000021"), ("Throw away", "Toss Item", "", "c1f0a1d0-0022-4c00-8a00-000000000022"),
        ("Pick up a thing", "Grab Object", "", "c1f0a1d0-0023-4c00-8a00-000000000023"),
        ("Throw a thing", "Throw Object", "", "c1f0a1d0-0024-4c00-8a00-000000000024"),
        ("A new target", "New Target", "", "c1f0a1d0-0040-4c00-8a00-000000000040"),
        ("First long gun", "Slot 1", "", "c1f0a1d0-0051-4c00-8a00-000000000051"), ("Second long gun", "Slot 2", "", "c1f0a1d0-0052-4c00-8a00-000000000052"),
        ("Sidearm", "Slot 3", "", "c1f0a1d0-0053-4c00-8a00-000000000053"), ("Blade", "Slot 4", "", "c1f0a1d0-0054-4c00-8a00-000000000054"),
        ("Grenades", "Slot 5", "", "c1f0a1d0-0055-4c00-8a00-000000000055"),
        ("Look from outside", "Look From Outside", "", "c1f0a1d0-0056-4c00-8a00-000000000056"),
    ];
    /// <summary>On a range nobody picks things up, and who walks about has no strip of accessories.</summary>
    private static readonly (string, string)[] NeverTogether = [("Accessory 1", "Grab Object"), ("Accessory 2", "Toss Item"), ("Accessory 3", "Hide Item")];

    public static RectTransform Build(SettingsManager settings, Transform inside, Transform options)
    {
        ScrollRect page = SettingsScreen.List(inside, "Controls", 0, SettingsScreen.RowHeight);
        var collisions = new SceneObject("Controls", options).AddComponent<ControlButtonsCollisionsHandler>();
        (collisions.collisionSolving, collisions.ignoreActions, collisions.defaultColor) = (CollisionSolving.Swap, NeverTogether, Style.Text1);

        // Two columns, read downwards.
        RectTransform table = Widgets.Group(page.content!, "Keys");
        int rows = (Lines.Length + 1) / 2;
        table.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, rows * SettingsScreen.RowHeight);
        settings.controlKeepers = new SettingsProcessor[Lines.Length];
        for (int i = 0; i < Lines.Length; i++) settings.controlKeepers[i] = Line(table, i / rows, i % rows, Lines[i]);
        settings.resetControlsButton = Widgets.Button(page.content!, "Reset Controls", "As at the beginning");
        settings.resetControlsButton.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 78);
        page.content!.GetComponent<VerticalLayout>()!.spacing = 12;
        return (RectTransform)page.transform;

        SettingsProcessor Line(RectTransform parent, int column, int row, (string Text, string Action, string Part, string Guid) line)
        {
            RectTransform place = Widgets.Group(parent, line.Text + " Row");
            (place.anchorMin, place.anchorMax, place.pivot) = (new(column / 2f, 1), new((column + 1) / 2f, 1), new(0, 1));
            (place.offsetMin, place.offsetMax) = (new(column * Gap / 2, -(row + 1) * SettingsScreen.RowHeight),
                new((column - 1) * Gap / 2, -row * SettingsScreen.RowHeight));
            Widgets.Label(place, "Label", line.Text, Style.Label).Filling(0, 0, KeyWidth + 12, 0);
            Widgets.Hairline(place).AcrossBottom(0, 0, 0, 2);
            Button key = Widgets.Button(place, line.Text + " Key", "").At(Corner.Right, 0, 0, KeyWidth, SettingsScreen.ControlHeight);
            var rebinder = key.sceneObject.AddComponent<ControlButtonRebinder>();
            (rebinder.button, rebinder.collisionsDetector) = (key, collisions);
            var keeper = SettingsScreen.Keep<ControlButtonsSettingsProcessor>(options, line.Text, Section, line.Guid);
            (keeper.actionName, keeper.axisName, keeper.inputField, keeper.rebinder) = (line.Action, line.Part, Widgets.LabelOf(key), rebinder);
            keeper.inputField.fontSize = 22;
            return keeper;
        }
    }
}
