using System.Globalization;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>An icon for a kind of gun part.</summary>
public sealed class PartUI
{
    public PART_CATEGORY category;
    public Sprite? partSprite;
}

/// <summary>
/// The UI shell that all pages share. Each panel has its own logic; this file wires them to the game, and the other parts of the class hold the API for
/// managers.
/// </summary>
public sealed partial class UIManager : Singleton<UIManager>
{
    public ScreenFit fit = new();
    public LoginPanel login = null!;
    public Text testSignInNote = null!;
    public Canvas serviceOverlay = null!;
    public LoadingPanel loading = null!;
    public ModalSpinner spinner = null!;
    public ToastPanel toast = null!;
    /// <summary>Stays at the top of the window while a request or a save is being retried. It takes no input.</summary>
    public SceneObject pendingBanner = null!;
    public Text pendingText = null!;
    public PopupPanel popup = null!;
    public UniversalPanel universal = null!;
    public NamePanel naming = null!;
    public DeletionPanel deletion = null!;
    public BalancePanel balances = null!;
    public NavigationPanel navigation = null!;
    public ProfilePanel profile = null!;

    /// <summary>Avatar and name at the upper left of the menu.</summary>
    public Canvas playerStatsCanvas = null!;
    public Text playerNameText = null!;
    public Image playerAvatarImage = null!, playerFrameImage = null!;
    public List<Sprite> avatarSprites = [], avatarFrameSprites = [];

    public string versionStringFormat = "v{0} ({1})";

    // Colours and sprites shared with other pages.
    public Color[] gunRarityTextColor = [], wrenfoldCamoRarityColor = [];
    public Color gunBuildPartUIUnlockedColor = Color.white, wrenfoldInactiveCamoVariantColor = Color.white, rankDefaultColor = Color.white,
        top100BgColor = Color.white, freeEntryAvailableColor = Color.white, freeEntryNotAvailableColor = Color.white;
    public Sprite? transparentSprite;
    public Sprite?[] raritySprite = [];
    public List<PartUI> partUIList = [];

    private PopupData? leaveQuestion;

    public Sprite? GetPartUI(PART_CATEGORY category) => partUIList.Find(part => part.category == category)?.partSprite;
    public Color GetCamoRarityUIColor(int rarity) => rarity >= 0 && rarity < wrenfoldCamoRarityColor.Length ? wrenfoldCamoRarityColor[rarity] : Color.white;

    protected override void Created() => popup.Bind();

    /// <summary>Binds the shell to the game. To be called once, before the login screen is shown.</summary>
    public Task Initialize()
    {
        sceneObject.GetComponentsInChildren(fit.Scalers, includeInactive: true);
        AspectRatioHandling();
        Screen.Resized += AspectRatioHandling;
        Input.KeyPressed += OnEscape;
        PlayFabManager.instance.screen = this;
        PlayFabManager.instance.playfabCanvas = serviceOverlay;
        testSignInNote.SetActive(PlayFabManager.instance.hasTestSignIns);
        naming.Bind(ShowMenuOfNamedPlayer);
        profile.Bind(() => ToggleProfile(false), naming.Show);
        deletion.Bind(DeleteAccount);
        balances.Bind(OpenShop);
        BindShopPopups();
        AvatarManager.instance.Initialize();
        login.Guest.onClick.AddListener(() => SignIn(PlayFabManager.instance.GuestLogin));
        login.GooglePlayGames.onClick.AddListener(() => SignIn(GooglePlayGamesManager.instance.StartPlayGamesLogin));
        navigation.Close.OnClick(AudioManager.instance.PlayButtonBack, HideNaviUI);
        login.Developers.onClick.AddListener(DeveloperController.Press);
        login.Version.text = string.Format(CultureInfo.InvariantCulture, versionStringFormat, GameManager.instance.version,
            GameManager.instance.androidBuildNo);
        return Task.CompletedTask;
    }

    protected override void Ended()
    {
        Screen.Resized -= AspectRatioHandling;
        Input.KeyPressed -= OnEscape;
    }

    private void SignIn(Func<Task> logIn)
    {
        AudioManager.instance.PlayButton1SFX();
        ToggleLoginScreen(showLoginBG: true, showLoading: true);
        login.ShowProgress(0, "Logging in...");
        logIn().Forget("The login");
    }

    private static void OpenShop(ShopTab tab)
    {
        if (!GameManager.instance.tutorialActive && !MainMenuManager.instance.shopLocked) ShopManager.instance.OpenShop(tab);
    }

    private async Task ShowMenuOfNamedPlayer()
    {
        if (profile.Canvas.enabled) return;
        ToggleLoginScreen(showLoginBG: false, showLoading: false);
        await MainMenuManager.instance.ToggleMainMenuCanvas(true);
    }

    private async Task DeleteAccount()
    {
        using IDisposable waiting = ShowWaiting();
        if (!await PlayFabManager.instance.DeleteMasterPlayer()) { ShowTryAgain(); return; }
        deletion.Hide();
        SettingsManager.instance.CloseSettings();
        await PlayFabManager.instance.LogOut(null, false);
    }

    /// <summary>Escape asks to quit in the menu or at the login, when there is nothing left to close.</summary>
    private void OnEscape(KeyCode key)
    {
        if (key != KeyCode.Escape || CheckLoadingScreenActive()) return;
        bool atRest = Focus.CanReach(login.Guest) || Focus.CanReach(naming.Confirm) || MainMenuManager.current is { isFree: true };
        // Also allow quitting from behind the spinner of a stalled request.
        bool stalled = spinner.IsShown && pendingBanner.activeSelf && !popup.IsShown && !universal.IsShown;
        if (atRest || stalled) AskToQuit();
    }

    /// <summary>Asks before quitting, with a warning about anything the backend hasn't confirmed yet.</summary>
    public void AskToQuit() => AskToLeave("Quit the game?", "Quit", World.Quit);

    /// <summary>The window is being closed. While something is being retried the player is asked first; closing it again then quits.</summary>
    public bool MayCloseWindow()
    {
        if (!HasUnconfirmedWork || popup.IsShown && popup.Current == leaveQuestion) return true;
        AskToQuit();
        return false;
    }

    /// <summary>Signing out cancels all retries, so it asks for confirmation while any are pending.</summary>
    public void SignOutSafely(Action signOut)
    {
        if (HasUnconfirmedWork) AskToLeave("Sign out?", "Sign out", signOut);
        else signOut();
    }

    private static bool HasUnconfirmedWork => PlayFabManager.instance.outbox.Unconfirmed >= Pending.Record;

    private void AskToLeave(string question, string answer, Action leave) => ShowPopup(leaveQuestion = new()
    {
        popUpHeader = question,
        popupDesc = PlayFabManager.instance.outbox.Unconfirmed switch
        {
            Pending.Request => "Your last purchase, claim or result is not confirmed yet.\nIf you leave now, it may not go through.",
            Pending.Record => "Your latest changes are not saved yet.\nIf you leave now, they may be lost.",
            _ when PlayFabManager.instance.savesNothing => "The game can't save.\nYour progress since the start will be lost.",
            _ => "Your guns and builds are saved.",
        },
        popupYesButtonString = "Stay", popupNoButtonString = answer, noSprite = PopupPlate.Main, popupNoButtonCallback = leave,
    });
}
