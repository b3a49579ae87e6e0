namespace Tolerance.Backend;

/// <summary>Held by the one program that uses a save folder. A second copy would overwrite its preferences and sign its player out.</summary>
public sealed class SaveFolderLock : IDisposable
{
    private readonly FileStream? file;

    private SaveFolderLock(FileStream? file) => this.file = file;

    /// <summary>Null if another program holds the folder.</summary>
    public static SaveFolderLock? TryTake(string folder)
    {
        string path = Path.Combine(folder, "running.lock");
        try
        {
            Directory.CreateDirectory(folder);
            return new(new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException) when (File.Exists(path)) { return null; }
        // Nothing can be written to this folder, so nothing can be overwritten either.
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { return new(null); }
    }

    public void Dispose() => file?.Dispose();
}
