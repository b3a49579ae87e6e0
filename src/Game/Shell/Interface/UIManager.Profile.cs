/*
 * Runs the profile page with its three tabs for avatar, frame and name. BindProfile connects the
 * tabs and buttons, and ToggleProfile swaps the page with the menu and starts on the avatar tab.
 * OnAvatarPageToggleClick changes the page in view and calls ShowHighlighted, which hands the
 * highlighted item to AvatarManager. SetAvatarHighlight and SetFrameHighlight fill the panel
 * beside the grid, and UpdatePlayerAvatar and UpdatePlayerFrame change the player's own pictures.
 */
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A tab of the profile page, with the page it opens.</summary>
public sealed class AvatarToggleSet : Component
{
    public Toggle toggle = null!;
    public Text toggleText = null!;
    /// <summary>
    /// The page that belongs to the tab: it is switched on when the tab is chosen and off when
    /// another takes over.
    /// </summary>
    public RectTransform rectTransform = null!;

    /// <summary>
    /// Adds a listener without removing earlier ones, so a second call would make each change
    /// arrive twice.
    /// </summary>
    public void Initialize(Action<bool> onValueChange) => toggle.onValueChanged.AddListener(onValueChange);
}

/// <summary>The player's own page: picture, frame and name.</summary>
public sealed partial class UIManager
{
    /// <summary>Picture and name at the upper left of the menu.</summary>
    public Canvas playerStatsCanvas = null!;
    public Canvas profileCanvas = null!;
    public Button profileCloseButton = null!, profileRenameButton = null!;
    public AvatarToggleSet avatarToggleSet = null!, frameToggleSet = null!, nameToggleSet = null!;
    public Color toggleActiveTextColor = Style.Text1, toggleInActiveTextColor = Style.Text2;
    /// <summary>Shows the highlighted picture with its name and what it takes to get it.</summary>
    public SceneObject playerStatsBackdrop = null!;
    public Image highlightAvatarImage = null!, highlightFrameImage = null!;
    public Text highlightNameText = null!, highlightStarText = null!, useButtonText = null!;
    public Image[] playerAvatarImages = [], playerFrameImages = [];
    public List<Sprite> avatarSprites = [], avatarFrameSprites = [];
    /// <summary>
    /// Null until a tab is first chosen. It outlives the closing of the page, so it can still name
    /// the tab used last.
    /// </summary>
    private AvatarToggleSet? currentActiveAvatarPageToggle;

    private void BindProfile()
    {
        avatarToggleSet.Initialize(on => OnAvatarPageToggleClick(avatarToggleSet, avatarToggleSet.toggleText, on));
        frameToggleSet.Initialize(on => OnAvatarPageToggleClick(frameToggleSet, frameToggleSet.toggleText, on));
        nameToggleSet.Initialize(on => OnAvatarPageToggleClick(nameToggleSet, nameToggleSet.toggleText, on));
        profileCloseButton.onClick.AddListener(() => { AudioManager.instance.PlayButtonBack(); ToggleProfile(false); });
        profileRenameButton.onClick.AddListener(() => SetChangeDisplayNamePanelState(true));
    }

    /// <summary>Closes the page without bringing the menu back.</summary>
    public void HideProfile() => profileCanvas.enabled = false;

    public void ToggleProfile(bool state)
    {
        profileCanvas.enabled = state;
        // Only the room stays behind the page.
        MainMenuManager.instance.mainMenuCanvas.enabled = playerStatsCanvas.enabled = !state;
        TogglePlayerCashGoldCanvas(!state);
        if (!state) return;
        avatarToggleSet.toggle.isOn = true;
        // Chooses the page even if setting isOn raised no event, as when the toggle was on
        // already. If the event did run, the guard in OnAvatarPageToggleClick makes this call do
        // nothing.
        OnAvatarPageToggleClick(avatarToggleSet, avatarToggleSet.toggleText, true);
        AvatarManager.instance.ShowEquipped();
    }

    public void OnAvatarPageToggleClick(AvatarToggleSet toggleClicked, Text text, bool isOnState)
    {
        // The tab being left reports false and is ignored here, because the newly chosen tab hides
        // the old page itself. A repeated click on the current tab changes nothing either.
        if (!isOnState || currentActiveAvatarPageToggle == toggleClicked) return;
        if (currentActiveAvatarPageToggle is { } before)
        {
            before.toggleText.color = toggleInActiveTextColor;
            before.rectTransform.SetActive(false);
        }
        currentActiveAvatarPageToggle = toggleClicked;
        toggleClicked.rectTransform.SetActive(true);
        text.color = toggleActiveTextColor;
        // The name page has no picture to highlight.
        playerStatsBackdrop.SetActive(toggleClicked != nameToggleSet);
        // Needs currentActiveAvatarPageToggle to be set already, since that decides whether the
        // avatar or the frame is described.
        ShowHighlighted();
    }

    /// <summary>The panel beside the grid tells about the page in view, and its button works for it.</summary>
    public void ShowHighlighted()
    {
        AvatarManager pictures = AvatarManager.instance;
        // On the name page, or with nothing highlighted for the page in view, neither branch
        // applies and the panel keeps its content.
        if (currentActiveAvatarPageToggle == avatarToggleSet && pictures.avatarUIHighlighted is { } avatar) pictures.SetHighlightButton(avatar);
        else if (currentActiveAvatarPageToggle == frameToggleSet && pictures.frameUIHighlighted is { } frame) pictures.SetHighlightFrame(frame);
    }

    public void UpdatePlayerAvatar(int index) => ShowPicture(playerAvatarImages, avatarSprites, index);
    public void UpdatePlayerFrame(int index) => ShowPicture(playerFrameImages, avatarFrameSprites, index);
    private static void ShowPicture(Image[] images, List<Sprite> sprites, int index)
    {
        // An index without a sprite leaves the pictures as they are: with 5 sprites, 0 to 4 are
        // taken, while -1 and 5 are ignored.
        if (index < 0 || index >= sprites.Count) return;
        foreach (Image image in images) (image.sprite, image.preserveAspect) = (sprites[index], true);
    }

    public void SetAvatarHighlight(AvatarUI? item)
    {
        if (item is null) return;
        highlightAvatarImage.sprite = item.avatarIMG.sprite;
        Describe(item.assignedCatelogData, item.unlocked, item == AvatarManager.instance.avatarUIEquipped);
    }
    public void SetFrameHighlight(FrameUI? item)
    {
        if (item is null) return;
        highlightFrameImage.sprite = item.frameIMG.sprite;
        Describe(item.assignedCatelogData, item.unlocked, item == AvatarManager.instance.frameUIEquipped);
    }

    private void Describe(PictureCatalogData data, bool unlocked, bool equipped)
    {
        highlightNameText.text = data.name;
        useButtonText.text = equipped ? "EQUIPPED" : "USE";
        // The condition shows only while the item is locked, though its text is filled in either
        // way. A starAmount of 50 gives "UNLOCKED AT 50" with the ticket sprite right behind it.
        highlightStarText.SetActive(!unlocked);
        highlightStarText.text = string.Format(CultureInfo.InvariantCulture, "UNLOCKED AT {0}{1}", data.starAmount, Util.TICKET_SPRITE);
    }
}
