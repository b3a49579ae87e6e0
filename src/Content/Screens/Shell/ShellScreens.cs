using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>Builds the shell that all screens share.</summary>
public static class ShellScreens
{
    public static UIManager Build()
    {
        new SceneObject("Audio").AddComponent<AudioManager>();
        // Inactive until all panels are built, so that Awake finds them.
        var shell = new SceneObject("Interface");
        shell.SetActive(false);
        var manager = shell.AddComponent<UIManager>();
        BalanceBar.Build(manager);
        NavigationStrip.Build(manager);
        ProfileScreen.Build(manager);
        AccountDialogs.Build(manager);
        LoginScreen.Build(manager);
        LoadingScreen.Build(manager);
        Popups.Build(manager);
        PopupTexts.Write(manager);
        SharedStyles.Fill(manager);
        shell.SetActive(true);
        return manager;
    }
}
