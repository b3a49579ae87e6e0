namespace Tolerance.Engine;

/// <summary>An expensive result cached on disk for the next run. A missing, damaged or unwritable file only means that it is computed again.</summary>
/// <param name="maxFiles">How many files of this kind to keep; the oldest are evicted.</param>
internal sealed class DiskCache(string kind, string name, int maxFiles)
{
    private static readonly Lock Writing = new();
    // Resolved now, since the preferences may be reset before the job finishes.
    private readonly string? folder = Preferences.isPersistent ? Path.Combine(Preferences.Folder, kind) : null;

    /// <returns>Null on a cache miss.</returns>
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
            // One at a time: the eviction would take another thread's unfinished file for an old one.
            lock (Writing)
            {
                Directory.CreateDirectory(folder);
                foreach (FileInfo old in new DirectoryInfo(folder).GetFiles().OrderByDescending(static f => f.LastWriteTimeUtc).Skip(maxFiles - 1)) old.Delete();
                AtomicFile.Write(Path.Combine(folder, name), fill);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"{kind}/{name} can't be cached: {e.Message}"); }
    }
}
