/*
 * Runs the profile page, whose three tabs share one details panel. Bind wires the tabs and buttons
 * once, and Open then shows the page on the avatar tab. A tab change is recorded in shown, swaps
 * the visible page and passes that tab's highlighted tile to AvatarManager. UIManager's highlight
 * setters copy the tile's sprite here and call Describe for the texts.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>A tab of the profile page, with the page it opens.</summary>
public sealed class AvatarToggleSet : Component
{
    public Toggle toggle = null!;
    public Text toggleText = null!;
    public RectTransform rectTransform = null!;

    public void Initialize(Action<bool> onValueChange) => toggle.onValueChanged.AddListener(onValueChange);
}

/// <summary>The profile page: avatar, frame and name.</summary>
public sealed class ProfilePanel
{
    public required Canvas Canvas { get; init; }
    public required Button Close { get; init; }
    public required Button Rename { get; init; }
    public required AvatarToggleSet Avatars { get; init; }
    public required AvatarToggleSet Frames { get; init; }
    public required AvatarToggleSet Names { get; init; }
    /// <summary>Shows the highlighted avatar or frame with its name and unlock condition.</summary>
    public required SceneObject Details { get; init; }
    public required Image HighlightedAvatar { get; init; }
    public required Image HighlightedFrame { get; init; }
    public required Text ItemName { get; init; }
    public required Text Condition { get; init; }
    public required Text UseLabel { get; init; }
    public required Text PlayerName { get; init; }
    /// <summary>
    /// Null until a tab is first opened. Hiding the canvas doesn't reset it, so the next Open still
    /// knows which page to deactivate.
    /// </summary>
    private AvatarToggleSet? shown;

    public bool ShowsAvatars => shown == Avatars;
    public bool ShowsFrames => shown == Frames;

    public void Bind(Action close, Action rename)
    {
        foreach (AvatarToggleSet tab in (AvatarToggleSet[])[Avatars, Frames, Names]) tab.Initialize(on =>
        {
            // The listener also receives false when a toggle goes off; only the tab being switched
            // on may change the page.
            if (!on) return;
            AudioManager.instance.PlayButton1SFX();
            OnAvatarPageToggleClick(tab);
        });
        Close.OnClick(AudioManager.instance.PlayButtonBack, close);
        Rename.OnClick(AudioManager.instance.PlayButton1SFX, rename);
    }

    public void Open()
    {
        Canvas.enabled = true;
        // Setting the toggle silently avoids the click sound, but also skips the listener, so the
        // page has to be switched explicitly.
        Avatars.toggle.SetIsOnWithoutNotify(true);
        OnAvatarPageToggleClick(Avatars);
        AvatarManager.instance.ShowEquipped();
    }

    public void OnAvatarPageToggleClick(AvatarToggleSet tab)
    {
        if (shown == tab) return;
        if (shown is { } before)
        {
            before.toggleText.color = Style.Text2;
            before.rectTransform.SetActive(false);
        }
        shown = tab;
        tab.rectTransform.SetActive(true);
        tab.toggleText.color = Style.Text1;
        // The names tab has no tile to describe, and ShowHighlighted does nothing for it.
        Details.SetActive(tab != Names);
        ShowHighlighted();
    }

    /// <summary>Points the details panel and its equip button at the current tab's highlighted tile.</summary>
    public void ShowHighlighted()
    {
        AvatarManager manager = AvatarManager.instance;
        if (ShowsAvatars && manager.avatarUIHighlighted is { } avatar) manager.SetHighlightButton(avatar);
        else if (ShowsFrames && manager.frameUIHighlighted is { } frame) manager.SetHighlightFrame(frame);
    }

    public void Describe(ProfileTile tile, bool equipped)
    {
        ProfileItemData data = tile.assignedCatelogData;
        ItemName.text = data.name;
        UseLabel.text = equipped ? "EQUIPPED" : "USE";
        Condition.SetActive(!tile.unlocked);
        // Filled in even for an unlocked tile, whose condition is hidden. One number serves both
        // sentences: a starAmount of 12 gives "UNLOCKED AT 12" and "Reach level 12".
        Condition.text = $"UNLOCKED AT {data.starAmount}{Util.TICKET_SPRITE}\nReach level {data.starAmount} by upgrading guns. You are level {PlayFabManager.instance.playerLevel}.";
    }
}
