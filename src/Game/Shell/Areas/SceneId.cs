namespace Tolerance.Game;

/// <summary>The game's scenes. The numeric values are stored in saves and data files.</summary>
public enum SceneId
{
    /// <summary>In the rack room, or while entering a duel.</summary>
    Between = -1,
    Menu, Practice, RackRoom, Workshop, Simulator, Destruction, Aimbot, Moving, Melon, Rooftop, Sniper, Shrink, Pid, Trials,
    /// <summary>Not one of the numbered scenes: no save or event leads here.</summary>
    ProvingGround = 100,
}

public static class SceneIds
{
    public const string Invalid = "Invalid";

    private static readonly string[] Names = ["Game", "SR_Practice", "Gun Rack Scene", "Gun Building Scene", "Gun Simulation Scene",
        "SR_Destruction", "SR_Aimbot", "SR_Moving", "SR_Melon", "SR_Rooftop", "SR_Sniper", "SR_Shrink", "SR_PID", "SR_TRIALS"];

    /// <summary>The scene's name, or "Invalid" for a value without a scene.</summary>
    public static string GetSceneName(this SceneId scene) =>
        scene == SceneId.ProvingGround ? "SR_ProvingGround" : Names.ElementAtOrDefault((int)scene) ?? Invalid;
}
