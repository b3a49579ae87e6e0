/*
 * Runs the game headless for tests that work through its menus. The constructor logs a player in
 * and then calls Restart, which registers content, input and settings before the first scene loads
 * and clears the pop-ups from the menu. Tap, Press and Until advance game time themselves, so
 * tests need no real waiting.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Game.Tests.Online;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Game.Tests;

/// <summary>The whole game running headless, with a named player in the menu and the tutorial skipped.</summary>
public abstract class MenuGame : IDisposable
{
    protected readonly OnlineGame online = new();
    protected readonly ScriptedInput player = new();

    protected MenuGame()
    {
        online.LogIn();
        Restart();
    }

    /// <summary>Restarts the game on its saved data.</summary>
    protected void Restart()
    {
        online.Restart();
        Register();
        Scenes.Load(ShellContent.FirstScene);
        Until(() => ScriptedInput.ShowsText("Workshop"));
        // News can open shortly after the menu appears, so time passes before the loop looks for
        // it.
        online.Game.Advance(1);
        while (ScriptedInput.Find("Close News") is not null) Tap("Close News");
        Tap("Close Daily");
        MainMenuManager.instance.SkipTutorial();
    }

    /// <summary>The setup that the program does before its first scene.</summary>
    public static void Register()
    {
        Content.Catalogue.Register();
        InputReceiver.Initialize();
        SettingsSystem.Initialize();
    }

    public void Dispose() => online.Dispose();

    protected void Until(Func<bool> done) =>
        Assert.True(online.Game.AdvanceUntil(done, seconds: 60), "Timed out. On screen:\n" + ScriptedInput.Describe());

    protected void Tap(string element)
    {
        bool tapped = false;
        // Once the tap has landed, the flag keeps a further evaluation of the condition from
        // tapping again.
        Until(() => tapped = tapped || player.Tap(element));
        online.Game.Advance(0.5f);
    }

    protected static System.Numerics.Vector2 At(string element) => Engine.UI.PointerDispatcher.CenterOf(ScriptedInput.Find(element)!.sceneObject);

    protected void Press(KeyCode key)
    {
        player.Key(key);
        online.Game.Advance(0.5f);
    }

    protected void GiveGold(int amount)
    {
        // Writes to the server's store directly, which the client does not notice. The store is
        // closed again before the wallet asks for its balance.
        using (Store store = Store.Open(online.Folder, GameTitle.Create(GameTables.Shipped), Clock.UtcNow))
            store.Write(Clock.UtcNow, t => t.FindPlayer(online.Online.playerPlayFabID)!.Wallet.Add("GD", amount));
        Assert.True(online.Get(online.Wallet.UpdateCurrencyUI()));
    }
}
