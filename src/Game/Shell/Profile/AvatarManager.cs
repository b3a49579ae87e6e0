/*
 * Fills the profile page with one tile per avatar and frame sprite, and keeps track of which tile
 * of each kind is highlighted and which is equipped. A tile's index in the sprite list is its
 * identity: catalogue and inventory ids are converted to it, and it is what gets sent when the
 * player equips something. Initialize creates the tiles and then subscribes to backend and
 * inventory events, which mark, describe and unlock them. Clicking a tile only highlights it; the
 * shared equip button sends the change.
 */
using System.Text.Json;
using Tolerance.Backend.Wire;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The catalogue's custom data for an avatar or frame.</summary>
public sealed class ProfileItemData
{
    public string name { get; set; } = "";
    public int starAmount { get; set; }
}

/// <summary>A tile of the profile page.</summary>
public abstract class ProfileTile : Component
{
    public Button button = null!;
    public Image equipIMG = null!, lockedIMG = null!;
    public Plate highlightIMG = null!;
    /// <summary>
    /// Position in the sprite list and in the spawned list; -1 until the tile is initialized.
    /// </summary>
    public int myIndex = -1;
    public bool unlocked;
    public ProfileItemData assignedCatelogData = new();

    private const float LockedAlpha = 0.28f;
    protected abstract Image image { get; }

    /// <summary>
    /// A new tile starts locked, neither highlighted nor equipped; later events correct that once
    /// the inventory and the equipped index are known.
    /// </summary>
    protected void Initialize(Sprite sprite, int index, Action choose)
    {
        (image.sprite, myIndex) = (sprite, index);
        button.OnClick(AudioManager.instance.PlayButton4SFX, choose);
        SetLockedState(true);
        SetHighlightState(false);
        SetEquippedState(false);
    }
    public void SetHighlightState(bool state) => highlightIMG.SetActive(state);
    public void SetEquippedState(bool state) => equipIMG.SetActive(state);
    /// <summary>
    /// Sets the flag, the lock image and the dimming together, so that unlocked, which decides
    /// whether the equip button shows, matches what the player sees.
    /// </summary>
    public void SetLockedState(bool locked) { unlocked = !locked; lockedIMG.SetActive(locked); image.alpha = locked ? LockedAlpha : 1; }
}
public sealed class AvatarUI : ProfileTile
{
    public Image avatarIMG = null!;
    protected override Image image => avatarIMG;
    public void Initialize(Sprite sprite, int index) => Initialize(sprite, index, () => AvatarManager.instance.SetHighlightButton(this));
}
public sealed class FrameUI : ProfileTile
{
    public Image frameIMG = null!;
    protected override Image image => frameIMG;
    public void Initialize(Sprite sprite, int index) => Initialize(sprite, index, () => AvatarManager.instance.SetHighlightFrame(this));
}

/// <summary>The avatars and frames that a player can equip.</summary>
public sealed class AvatarManager : Singleton<AvatarManager>
{
    public AvatarUI avatarUIPrefab = null!;
    public FrameUI frameUIPrefab = null!;
    public RectTransform avatarHolder = null!, frameHolder = null!;
    public Button equipButton = null!;
    public readonly List<AvatarUI> spawnedAvatarUI = [];
    public readonly List<FrameUI> spawnedFrameUI = [];
    public AvatarUI? avatarUIHighlighted { get; private set; }
    public AvatarUI? avatarUIEquipped { get; private set; }
    public FrameUI? frameUIHighlighted { get; private set; }
    public FrameUI? frameUIEquipped { get; private set; }

    /// <summary>
    /// Meant to run once: another call would add a second set of tiles and subscribe the handlers
    /// again. The tiles come before the subscriptions because the handlers look them up by index.
    /// </summary>
    public void Initialize()
    {
        UIManager shell = UIManager.instance;
        for (int i = 0; i < shell.avatarSprites.Count; i++)
        {
            AvatarUI tile = SceneObject.Instantiate(avatarUIPrefab, avatarHolder);
            tile.sceneObject.SetActive(true);
            tile.Initialize(shell.avatarSprites[i], i);
            spawnedAvatarUI.Add(tile);
        }
        for (int i = 0; i < shell.avatarFrameSprites.Count; i++)
        {
            FrameUI tile = SceneObject.Instantiate(frameUIPrefab, frameHolder);
            tile.sceneObject.SetActive(true);
            tile.Initialize(shell.avatarFrameSprites[i], i);
            spawnedFrameUI.Add(tile);
        }
        equipButton.OnClick(AudioManager.instance.PlayButton1SFX, () => Equip().Forget("Equipping an avatar or frame"));
        PlayFabManager.instance.AvatarChanged += SetEquippedAvatarButton;
        PlayFabManager.instance.FrameChanged += SetEquippedFrameButton;
        PlayFabManager.instance.CatalogsRead += () =>
        {
            SetAvatarData(PlayFabManager.instance.avatarCatelogItems);
            SetFrameData(PlayFabManager.instance.frameCatelogItems);
        };
        PlayerDataManager.instance.InventoryChanged += CheckUnlocked;
    }

    /// <summary>
    /// Goes through the complete owned lists on each inventory change, so tiles can become locked
    /// again as well as unlocked.
    /// </summary>
    private void CheckUnlocked()
    {
        CheckAvatarUnlocked(PlayerDataManager.instance.avatarOwnedList);
        CheckFrameUnlocked(PlayerDataManager.instance.frameOwnedList);
    }

    /// <summary>Highlights the equipped avatar and frame when the page opens.</summary>
    public void ShowEquipped()
    {
        SetEquippedAvatarButton(PlayFabManager.instance.avatarIndex);
        SetEquippedFrameButton(PlayFabManager.instance.frameIndex);
        // Both calls set the one equip button, so with both kinds equipped it ends up in the
        // avatar's state.
        if (frameUIEquipped is not null) SetHighlightFrame(frameUIEquipped);
        if (avatarUIEquipped is not null) SetHighlightButton(avatarUIEquipped);
    }

    /// <summary>
    /// Moves the highlight first, then sets up the equip button for this tile.
    /// SetHighlightAvatarUIButton alone leaves the button as it was.
    /// </summary>
    public void SetHighlightButton(AvatarUI tile)
    {
        SetHighlightAvatarUIButton(tile.myIndex);
        OfferEquip(tile, tile == avatarUIEquipped);
    }
    public void SetHighlightFrame(FrameUI tile)
    {
        SetHighlightFrameButton(tile.myIndex);
        OfferEquip(tile, tile == frameUIEquipped);
    }
    public void SetHighlightAvatarUIButton(int index)
    {
        avatarUIHighlighted = Move(spawnedAvatarUI, avatarUIHighlighted, index, static (tile, on) => tile.SetHighlightState(on));
        UIManager.instance.SetAvatarHighlight(avatarUIHighlighted);
    }
    public void SetHighlightFrameButton(int index)
    {
        frameUIHighlighted = Move(spawnedFrameUI, frameUIHighlighted, index, static (tile, on) => tile.SetHighlightState(on));
        UIManager.instance.SetFrameHighlight(frameUIHighlighted);
    }
    /// <summary>
    /// An index outside the list, such as -1, leaves the earlier tile equipped.
    /// </summary>
    public void SetEquippedAvatarButton(int index) =>
        avatarUIEquipped = Move(spawnedAvatarUI, avatarUIEquipped, index, static (tile, on) => tile.SetEquippedState(on));
    public void SetEquippedFrameButton(int index) =>
        frameUIEquipped = Move(spawnedFrameUI, frameUIEquipped, index, static (tile, on) => tile.SetEquippedState(on));

    public void CheckAvatarUnlocked(IEnumerable<ItemInstance> items) => Unlock(spawnedAvatarUI, items.Select(item => AvatarIndex(item.ItemId)));
    public void CheckFrameUnlocked(IEnumerable<ItemInstance> items) => Unlock(spawnedFrameUI, items.Select(item => FrameIndex(item.ItemId)));

    /// <summary>Gives the tiles their names and unlock conditions.</summary>
    public void SetAvatarData(IEnumerable<CatalogItem> catalog) => Describe(spawnedAvatarUI, catalog, AvatarIndex);
    public void SetFrameData(IEnumerable<CatalogItem> catalog) => Describe(spawnedFrameUI, catalog, FrameIndex);

    /// <summary>
    /// Reads the second piece between underscores: "avatar_12" gives 12, while "avatar" or
    /// "avatar_x" gives -1, which matches no tile.
    /// </summary>
    private static int AvatarIndex(string itemId) => itemId.Split('_') is [_, var number, ..] && int.TryParse(number, out int index) ? index : -1;
    /// <summary>
    /// The id must be the exact name of a FrameID member. TryParse also accepts plain numbers, so
    /// IsDefined turns away those without a member.
    /// </summary>
    private static int FrameIndex(string itemId) => Enum.TryParse(itemId, out FrameID frame) && Enum.IsDefined(frame) ? (int)frame : -1;

    /// <summary>
    /// Moves a mark from one tile to another and returns the tile that now has it, for the caller
    /// to store. The old mark is cleared before the new one is set, so moving it to the same tile
    /// leaves that tile marked.
    /// </summary>
    private static T? Move<T>(List<T> tiles, T? before, int index, Action<T, bool> mark) where T : ProfileTile
    {
        if (index < 0 || index >= tiles.Count) return before;
        if (before is not null) mark(before, false);
        mark(tiles[index], true);
        return tiles[index];
    }
    private static void Unlock<T>(List<T> tiles, IEnumerable<int> owned) where T : ProfileTile
    {
        // Duplicates collapse in the set, and the -1 of an unreadable id matches nothing, since
        // tile indices start at 0.
        var open = owned.ToHashSet();
        foreach (T tile in tiles) tile.SetLockedState(!open.Contains(tile.myIndex)); // an earlier player may have owned more
    }
    private static void Describe<T>(List<T> tiles, IEnumerable<CatalogItem> catalog, Func<string, int> indexOf) where T : ProfileTile
    {
        // Items with an unknown index or no custom data are skipped and their tiles keep the data
        // they had. If two items lead to the same tile, the later one wins.
        foreach (CatalogItem item in catalog)
            if (indexOf(item.ItemId) is var index && index >= 0 && index < tiles.Count && !string.IsNullOrEmpty(item.CustomData))
                tiles[index].assignedCatelogData = JsonSerializer.Deserialize<ProfileItemData>(item.CustomData) ?? new();
    }

    /// <summary>
    /// A locked tile hides the button; an unlocked one shows it, greyed out if the tile is already
    /// equipped.
    /// </summary>
    private void OfferEquip(ProfileTile tile, bool equipped)
    {
        equipButton.interactable = !equipped;
        equipButton.SetActive(tile.unlocked);
    }

    /// <summary>Equips the highlighted avatar or frame, depending on the open tab.</summary>
    private async Task Equip()
    {
        UIManager shell = UIManager.instance;
        // The open tab picks the request. The result is null, and nothing is sent, if neither tab
        // is open or the open one has no highlighted tile.
        Task<bool>? change = shell.profile.ShowsAvatars ? avatarUIHighlighted is { } avatar ? PlayFabManager.instance.ChangeAvatar(avatar.myIndex) : null
            : shell.profile.ShowsFrames && frameUIHighlighted is { } frame ? PlayFabManager.instance.ChangeFrame(frame.myIndex) : null;
        if (change is null) return;
        // Blocks a second click while the request runs. Within this class only OfferEquip makes
        // the button clickable again.
        equipButton.interactable = false;
        if (!await change) shell.ShowTryAgain();
        shell.profile.ShowHighlighted();
    }
}
