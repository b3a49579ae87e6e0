using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The player's avatar and name in the menu, and the profile page.</summary>
internal static class ProfileScreen
{
    private static readonly Vector2 TileSize = new(168);

    public static void Build(UIManager shell)
    {
        shell.avatarSprites = [.. Portraits.Avatars()];
        shell.avatarFrameSprites = [.. Portraits.Frames()];
        InMenu(shell);
        Page(shell);
    }

    /// <summary>The menu's profile button lies over these.</summary>
    private static void InMenu(UIManager shell)
    {
        shell.playerStatsCanvas = Canvas.Make("Player Canvas", CanvasOrder.Balances, shell.transform);
        (Image portrait, Image frame) = Portrait(shell.playerStatsCanvas.transform, "Portrait", 80);
        portrait.transform.parent!.At(Corner.TopLeft, Style.MarginSide, 40, 80, 80);
        shell.playerNameText = Widgets.Label(shell.playerStatsCanvas.transform, "Player Name", "",
            Style.PlayerName with { size = 30, weight = FontWeight.SemiBold }).At(Corner.TopLeft, 172, 40, 460, 80);
        (shell.playerAvatarImage, shell.playerFrameImage) = (portrait, frame);
        shell.playerStatsCanvas.enabled = false;
    }

    private static (Image Picture, Image Frame) Portrait(Transform parent, string name, float size)
    {
        RectTransform root = Widgets.Group(parent, name);
        root.SetSize(new(size));
        Image portrait = Widgets.Add<Image>(root, "Picture").Filling(), frame = Widgets.Add<Image>(root, "Frame").Filling();
        portrait.cut = Style.ButtonCut;
        (portrait.raycastTarget, frame.raycastTarget) = (false, false);
        return (portrait, frame);
    }

    private static void Page(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Profile Canvas", CanvasOrder.Page, shell.transform);
        Transform page = Widgets.Scrim(canvas.transform, Style.Ink9.WithAlpha(0.82f)).transform;
        Button close = Widgets.BackButton(page, "Profile Back Button");
        Widgets.Label(page, "Title", "Profile", Style.ScreenTitle).At(Corner.TopLeft, 168, Style.MarginTop, 700, 72);
        Toggle[] tabs = Widgets.Tabs(page, "Profile Tabs", "Avatar", "Frame", "Name");
        tabs[0].transform.parent!.parent!.AcrossTop(Style.MarginSide, 152, Style.MarginSide, 56);

        var manager = shell.sceneObject.AddComponent<AvatarManager>();
        (AvatarToggleSet avatars, manager.avatarHolder) = Grid("Avatars", tabs[0]);
        (AvatarToggleSet frames, manager.frameHolder) = Grid("Frames", tabs[1]);
        (manager.avatarUIPrefab, manager.frameUIPrefab) = (Tile<AvatarUI>(shell, (tile, portrait) => tile.avatarIMG = portrait),
            Tile<FrameUI>(shell, (tile, portrait) => tile.frameIMG = portrait));

        RectTransform name = Widgets.Group(page, "Name Page").Filling(Style.MarginSide, 256, Style.MarginSide, Style.MarginBottom);
        Widgets.Label(name, "Hint", "Other players see this name.", Style.Body, Style.Text2).At(Corner.TopLeft, 0, 0, 900, 48);

        Plate panel = Widgets.Panel(page, "Details").DownRight(Style.MarginSide, 252, Style.MarginBottom, 468);
        (Image portrait, Image frame) = Portrait(panel.transform, "Highlight", 260);
        portrait.transform.parent!.At(Corner.Top, 0, 48, 260, 260);
        manager.equipButton = Widgets.Button(panel.transform, "Use Button", "Use", main: true).AcrossBottom(36, 36, 36, 92);
        shell.profile = new()
        {
            Canvas = canvas, Close = close, Avatars = avatars, Frames = frames, Names = Set(tabs[2], name),
            PlayerName = Widgets.Label(name, "Profile Name", "",
                Style.PlayerName with { size = 56, weight = FontWeight.Bold }).AcrossTop(0, 52, 0, 80),
            Rename = Widgets.Button(name, "Rename Button", "Change name", main: true, icon: "edit").At(Corner.TopLeft, 0, 164, 360, 96),
            Details = panel.sceneObject, HighlightedAvatar = portrait, HighlightedFrame = frame, UseLabel = Widgets.LabelOf(manager.equipButton),
            ItemName = Widgets.Label(panel.transform, "Picture Name", "", Style.Value with { align = TextAlign.Center }).AcrossTop(24, 336, 24, 48),
            Condition = Widgets.Label(panel.transform, "Condition", "", Style.Label with { align = TextAlign.Center, wrap = true, anchor = TextAnchor.Top },
                Style.Text2).AcrossTop(36, 392, 36, 140),
        };
        canvas.enabled = false;

        (AvatarToggleSet, RectTransform) Grid(string what, Toggle tab)
        {
            ScrollRect list = Widgets.Grid(page, what, TileSize, new(14)).Filling(Style.MarginSide, 240, 620, 0);
            list.content!.GetComponent<GridLayout>()!.padding = new(0, 12, 0, 64);
            return (Set(tab, (RectTransform)list.transform), list.content);
        }
    }

    private static AvatarToggleSet Set(Toggle tab, RectTransform page)
    {
        var set = tab.sceneObject.AddComponent<AvatarToggleSet>();
        (set.toggle, set.toggleText, set.rectTransform) = (tab, Widgets.LabelOf(tab), page);
        page.sceneObject.SetActive(false);
        return set;
    }

    private static T Tile<T>(UIManager shell, Action<T, Image> keep) where T : ProfileTile, new()
    {
        Button button = Widgets.BareButton(shell.transform, typeof(T).Name, ButtonSkin.Dark, Style.CardCut);
        ((RectTransform)button.transform).SetSize(TileSize);
        T tile = button.sceneObject.AddComponent<T>();
        tile.button = button;
        Image portrait = Widgets.Add<Image>(button.plate!.transform, "Picture").Filling(14, 14, 14, 14);
        portrait.cut = Style.ButtonCut;
        keep(tile, portrait);
        tile.lockedIMG = Marked("lock", Style.Text1, Corner.Center, 44);
        tile.equipIMG = Marked("check", Style.Signal, Corner.TopRight, 30);
        tile.highlightIMG = Widgets.SelectedEdge(button.plate.transform, "Highlight", Style.CardCut);
        foreach (Image image in (Image[])[portrait, tile.lockedIMG, tile.equipIMG]) image.raycastTarget = false;
        button.sceneObject.SetActive(false);
        return tile;

        Image Marked(string icon, Color color, Corner corner, float size)
        {
            Image mark = Widgets.Add<Image>(button.plate!.transform, icon)
                .At(corner, corner == Corner.Center ? 0 : 10, corner == Corner.Center ? 0 : 10, size, size);
            (mark.sprite, mark.color) = (Icons.Sprite(icon), color);
            return mark;
        }
    }
}
