/*
 * Builds the whole settings panel, hidden, under one SettingsManager object, and provides the
 * building blocks that the page classes share. Build makes the canvas, frame and tabs first, then
 * lets each page class fill its part and stores the returned panel in the manager. List and Page
 * make the two kinds of page, Row and Heading fill them, and AddProcessor creates the objects
 * behind the options. Those objects sit beside the canvas rather than in it.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The settings panel. Each page has a file of its own beside this one.</summary>
internal static class SettingsScreen
{
    private const float Width = 1280, Height = 900;
    /// <summary>
    /// Pages place their controls with these sizes, so a change here moves the controls on each
    /// page that uses them.
    /// </summary>
    public const float Inset = 56, RowHeight = 74, ControlWidth = 400, ControlHeight = 56;

    public static SceneObject Build()
    {
        var top = new SceneObject("SettingsManager");
        var settings = top.AddComponent<SettingsManager>();
        settings.settingCanvas = Canvas.Make("Settings Canvas", CanvasOrder.Page, top.transform);
        Plate scrim = Widgets.Scrim(settings.settingCanvas.transform);
        settings.settingsBG = scrim.sceneObject;
        Plate panel = Widgets.Panel(scrim.transform, "Settings", Style.PopupCut).At(Corner.Center, 0, 0, Width, Height);
        panel.color = Style.Ink8; // opaque, so that the menu's text doesn't show through
        // Clips the content, which has a fixed size and would otherwise stick out while the panel
        // is smaller than that.
        panel.sceneObject.AddComponent<RectMask>();
        settings.settingsUI = panel.rectTransform;
        // The content keeps its width while the panel expands around it.
        RectTransform inside = Widgets.Group(panel.transform, "Inside").At(Corner.Center, 0, 0, Width, Height);
        Widgets.Label(inside, "Title", "Settings", Style.ScreenTitle).At(Corner.TopLeft, Inset, 40, 600, 72);
        settings.closeSettingsButton = Widgets.IconButton(inside, "Close Settings", "close", 28).At(Corner.TopRight, Inset, 40, 72, 72);
        // Retries any write that failed earlier, for example on a full disk.
        settings.closeSettingsButton.onClick.Bind(settings.closeSettingsButton.sceneObject.AddComponent<SaveSettingsButtonHandler>(),
            static saving => saving.SaveAll());
        settings.closeSettingsButton.shortcut = KeyCode.Escape;

        // The tabs come back in the order of these names, and the assignments below pick them by
        // index. A tab inserted in the middle shifts the indices after it.
        Toggle[] tabs = Widgets.Tabs(inside, "Settings Tabs", "General", "Graphics", "Controls", "Gameplay", "Account", "FAQ", "Support");
        // Places the container two levels above the toggles, so this line depends on the hierarchy
        // that Widgets.Tabs builds.
        tabs[0].transform.parent!.parent!.AcrossTop(Inset, 132, Inset, 56);
        (settings.generalTab, settings.graphicsTab, settings.controlsTab, settings.gameplayTab) = (tabs[0], tabs[1], tabs[2], tabs[3]);
        (settings.accountTab, settings.faqTab, settings.supportTab) = (tabs[4], tabs[5], tabs[6]);
        // A child of the top object and not of the canvas, so hiding a page leaves the processors
        // alone.
        Transform options = new SceneObject("Options", top.transform).transform;
        // General, Account and Support get a fixed page made here. The other builders get the bare
        // content area and make their own list in it.
        settings.generalPanel = GeneralPage.Build(settings, Page(inside, "General"), options);
        settings.graphicsPanel = GraphicsPage.Build(settings, inside, options);
        settings.controlsPanel = ControlsPage.Build(settings, inside, options);
        settings.gameplayPanel = GameplayPage.Build(inside, options);
        settings.accountPanel = AccountPage.Build(settings, Page(inside, "Account"));
        settings.faqPanel = HelpPages.Questions(settings, inside);
        settings.supportPanel = HelpPages.Support(settings, Page(inside, "Support"));
        // Everything exists from now on, but nothing is drawn until the canvas is enabled.
        settings.settingCanvas.enabled = false;
        return top;
    }

    /// <summary>A page that scrolls.</summary>
    public static ScrollRect List(Transform inside, string name, float spacing, float itemHeight)
    {
        // The tab strip ends at 132 + 56 = 188, so the list starts 28 below it.
        ScrollRect list = Widgets.List(inside, name + " Page", spacing, itemHeight).Filling(Inset, 216, Inset, 48);
        return list;
    }

    private static RectTransform Page(Transform inside, string name)
    {
        RectTransform page = Widgets.Group(inside, name + " Page").Filling(Inset, 212, Inset, 40);
        page.sceneObject.AddComponent<VerticalLayout>();
        return page;
    }

    public static void Heading(Transform page, string text) =>
        Widgets.Label(page, text + " Heading", text, Style.Label with { weight = FontWeight.SemiBold, capitals = true, anchor = TextAnchor.Bottom },
            Style.Text2)
            .sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 48);

    /// <summary>A row with a label on the left and room for a control on the right.</summary>
    public static RectTransform Row(Transform page, string text, string? hint = null, float height = RowHeight)
    {
        RectTransform row = Widgets.Group(page, text + " Row");
        row.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, height);
        // The right margin is the control's width plus a gap of 20. In a row 1168 wide the label
        // gets 748, and a hint, which starts at 340, gets 408 of these. A label longer than 340
        // would run into its hint.
        Widgets.Label(row, "Label", text, Style.Label with { size = 28 }).Filling(0, 0, ControlWidth + 20, 0);
        // Null leaves the hint out; an empty string would still create a label.
        if (hint is not null) Widgets.Label(row, "Explained", hint, Style.Hint, Style.Text2).Filling(340, 0, ControlWidth + 20, 0);
        Widgets.Hairline(row).AcrossBottom(0, 0, 0, 2);
        return row;
    }

    /// <summary>Adds the processor that stores and applies an option. It is always active, so the option applies before its page is opened.</summary>
    public static T AddProcessor<T>(Transform options, string name, string section, string guid) where T : SettingsProcessor, new()
    {
        // Section and guid are set only after AddComponent returns, so code that T runs while it
        // is being added can't see them yet.
        T processor = new SceneObject(name, options).AddComponent<T>();
        (processor.section, processor.guid, processor.autoRemove) = (section, guid, false);
        return processor;
    }
}
