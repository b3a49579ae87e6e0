namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>The types of the game's own assemblies, which the console searches for commands and components.</summary>
internal static class GameTypes
{
    public static IEnumerable<Type> All => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly.GetName().Name is { } name && name.StartsWith("Tolerance", StringComparison.Ordinal)
            && !name.EndsWith(".Tests", StringComparison.Ordinal))
        .SelectMany(static assembly => assembly.GetTypes());
}
