/*
 * Turns a place's number into the scene name that GameManager loads.
 */
namespace Tolerance.Game;

/// <summary>The places of the game by their number.</summary>
public static class SceneTable
{
    public const string Invalid = "Invalid";
    public const int MainMenu = 0, GunRack = 2, GunBuilding = 3, GunSimulation = 4, Rooftop = 9, Sniper = 10;

    /// <summary>
    /// The position is the number, so the constants above must move with it: Rooftop = 9 gives
    /// "SR_Rooftop".
    /// </summary>
    private static readonly string[] Names = ["Game", "SR_Practice", "Gun Rack Scene", "Gun Building Scene", "Gun Simulation Scene", "SR_Destruction", "SR_Aimbot",
        "SR_Moving", "SR_Melon", "SR_Rooftop", "SR_Sniper", "SR_Shrink", "SR_PID", "SR_TRIALS"];

    /// <summary>
    /// Numbers outside 0 to 13, such as -1, give Invalid, which LoadScene refuses.
    /// </summary>
    public static string Name(int index) => index >= 0 && index < Names.Length ? Names[index] : Invalid;
}
