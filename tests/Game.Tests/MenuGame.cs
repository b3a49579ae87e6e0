using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Game.Tests.Online;

namespace Tolerance.Game.Tests;

/// <summary>The whole game without a window, with a named player in its menu who needs no guide.</summary>
public abstract class MenuGame : IDisposable
{
    protected readonly OnlineGame online = new();
    protected readonly ScriptedInput player = new();

    protected MenuGame()
    {
        online.LogIn();
        online.Restart();
        Content.Catalogue.Register();
        Scenes.Load(ShellContent.FirstScene);
        Until(() => ScriptedInput.Reads("Workshop"));
        online.Game.Advance(1);
        while (ScriptedInput.Find("Close News") is not null) Tap("Close News");
        MainMenuManager.instance.ForgetGuide();
    }

    public void Dispose() => online.Dispose();

    protected void Until(Func<bool> done) => Assert.True(online.Game.AdvanceUntil(done, seconds: 60), "It never came to that. The player saw:\n" + ScriptedInput.Describe());

    protected void Tap(string element)
    {
        bool tapped = false;
        Until(() => tapped = tapped || player.Tap(element));
        online.Game.Advance(0.5f);
    }

    protected void Press(KeyCode key)
    {
        player.Key(key);
        online.Game.Advance(0.5f);
    }
}
