using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Tests.Online;

namespace Tolerance.Game.Tests.Shell;

public sealed class StartTests : IDisposable
{
    private readonly OnlineGame online = new();
    private readonly ScriptedInput player = new();

    public void Dispose() => online.Dispose();

    private void StartGame()
    {
        ShellContent.Register();
        Scenes.Load(ShellContent.FirstScene);
    }
    private void Until(string text) =>
        Assert.True(online.Game.AdvanceUntil(() => ScriptedInput.Reads(text), seconds: 60), $"\"{text}\" never came. The player saw:\n{ScriptedInput.Describe()}");
    private void Tap(string element)
    {
        Assert.True(player.Tap(element), $"No \"{element}\" to tap in:\n{ScriptedInput.Describe()}");
        online.Game.Advance(0.3f);
    }

    [Fact]
    public void A_new_player_gets_from_the_first_start_to_the_menu_and_is_known_at_the_second()
    {
        StartGame();
        Until("Play as guest");
        Tap("Guest Button");
        Until("Choose your name");
        online.Game.Advance(0.6f);
        player.Type("Quiet Otter");
        Tap("Confirm Name");
        Until("Workshop");
        Assert.True(online.Game.AdvanceUntil(() => ScriptedInput.Reads("Quiet Otter")));
        online.Restart();
        StartGame();
        Until("Workshop");
        Until("Quiet Otter");
        Assert.False(ScriptedInput.Reads("Play as guest"));
    }
}
