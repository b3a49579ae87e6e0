using Tolerance.Engine;

namespace Tolerance.Showroom.Screens;

/// <summary>Every page of the game with made-up content, to judge its look without playing up to it.</summary>
public static class ScreenStands
{
    public static void Register()
    {
        Add("Duel Searching", RangeStand.DuelSearching);
        Add("Duel Versus", RangeStand.DuelVersus);
        Add("Duel Round", RangeStand.DuelRound);
        Add("Duel Round Won", RangeStand.DuelRoundWon);
        Add("Duel Victory", RangeStand.DuelVictory);
        Add("Duel Defeat", RangeStand.DuelDefeat);
    }

    private static void Add(string name, Action build) => Scenes.Register("Screen " + name, () => new SceneObject(name).AddComponent<Opening>().build = build);

    /// <summary>Builds the page when the shell and the guns can be asked.</summary>
    private sealed class Opening : Component
    {
        public Action build = null!;
        protected override void Start() => build();
    }
}
