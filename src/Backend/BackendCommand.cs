using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Backend;

/// <summary>The executable's "--backend reset" command: deletes all accounts and service data of the embedded service.</summary>
public static class BackendCommand
{
    private const string Usage = """
        --backend reset              deletes all accounts and service data
        --data FOLDER                uses this folder instead of the default
        """;

    /// <summary>Runs the command and returns its exit code; null if the command line has no "--backend".</summary>
    public static int? Run(string[] commandLine, string folder, DateTime utcNow, TextWriter output)
    {
        if (!commandLine.Contains("--backend")) return null;
        List<string> rest = [.. commandLine.Where(word => word != "--backend")];
        if (rest.IndexOf("--data") is >= 0 and var data && data + 1 < rest.Count)
        {
            folder = rest[data + 1];
            rest.RemoveRange(data, 2);
        }
        if (rest is not ["reset"])
        {
            output.WriteLine(Usage);
            return 2;
        }
        if (!File.Exists(Path.Combine(folder, Store.FileName)))
        {
            output.WriteLine($"There is no saved data in {folder}");
            return 0;
        }
        using SaveFolderLock? held = SaveFolderLock.TryTake(folder);
        if (held is null)
        {
            output.WriteLine("Tolerance is running: quit the game first");
            return 1;
        }
        using Store full = Store.Open(folder, GameTitle.Create(GameTables.Shipped), utcNow);
        full.Clear(utcNow);
        output.WriteLine($"{full.FilePath} is empty now");
        return 0;
    }
}
