/*
 * Turns one word of the STATS command into a call on the overlay. Apply first looks for the two
 * forms that carry a value in brackets, which Between cuts out, and then compares the word with
 * the plain switches. Words it can't use are reported in the console log.
 */
using System.Globalization;

namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>Handles the arguments of the STATS command: fps, -fps, gpu_time, controller, AI(name), system_refresh(seconds).</summary>
internal static class StatsCommand
{
    private const string Refresh = "system_refresh";

    public static void Apply(GameStatsAnalyst overlay, string word)
    {
        if (word.Contains(Refresh))
        {
            // The start index skips the name and its opening bracket: system_refresh(0.5) is cut
            // from index 15, giving 0.5. A word without brackets gives an empty text, which fails
            // to parse.
            if (float.TryParse(Between(word, Refresh.Length + 1), CultureInfo.InvariantCulture, out float seconds)) overlay.RefreshTime(seconds);
            else Console.Log($"Invalid input refresh time. Format: {Refresh}(value)");
            return;
        }
        if (word.Contains("AI"))
        {
            // AI(Bob) gives Bob, since index 3 follows the opening bracket.
            string name = Between(word, 3);
            // The name is that of the scene object, and the component must also implement
            // IAgentStats; other components on that object are passed over.
            if (SceneObject.FindAll<Component>().Find(found => found.sceneObject.name == name && found is IAgentStats) is IAgentStats agent)
                overlay.ShowAIControllerStats(agent);
            else Console.Log(LogType.Error, $"AI controller with target name {name} not found!");
            return;
        }
        switch (word)
        {
            // A leading minus hides the counter; the bare word shows it.
            case "fps" or "-fps": overlay.ShowFPS(word[0] != '-'); break;
            case "gpu_time" or "-gpu_time": overlay.ShowGPUTime(word[0] != '-'); break;
            case "controller" or "-controller": overlay.ShowControllerStats(word[0] != '-'); break;
            default: Console.Log(LogType.Error, $"{word} argument not found for stats command!"); break;
        }
    }

    /// <summary>The text from an index up to the closing bracket.</summary>
    private static string Between(string word, int start) => word.Length > start ? word[start..^1] : "";
}
