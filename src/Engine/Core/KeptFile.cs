namespace Tolerance.Engine;

/// <summary>
/// Something that took long to work out, kept on disk for the next start. Files that are missing, damaged or can't be written only mean that it
/// is worked out again.
/// </summary>
/// <param name="most">How many of its kind are kept: the oldest give way.</param>
internal sealed class KeptFile(string kind, string name, int most)
{
    // Asked for now, since the work may end when the game has moved on.
    private readonly string? folder = Preferences.areKept ? Path.Combine(Preferences.Folder, kind) : null;

    /// <returns>Null if there is none.</returns>
    public byte[]? Read()
    {
        try { return folder is not null && Path.Combine(folder, name) is var file && File.Exists(file) ? File.ReadAllBytes(file) : null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    public void Write(Action<Stream> fill)
    {
        if (folder is null) return;
        try
        {
            Directory.CreateDirectory(folder);
            foreach (FileInfo old in new DirectoryInfo(folder).GetFiles().OrderByDescending(static f => f.LastWriteTimeUtc).Skip(most - 1)) old.Delete();
            // A new file first, then under its name, so that nobody finds half of it. Two threads may have worked out the same.
            string file = Path.Combine(folder, name), unfinished = $"{file}.{Environment.CurrentManagedThreadId}.new";
            using (FileStream made = File.Create(unfinished)) fill(made);
            File.Move(unfinished, file, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"{kind}/{name} can't be kept: {e.Message}"); }
    }
}
