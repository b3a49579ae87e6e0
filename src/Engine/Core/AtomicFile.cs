namespace Tolerance.Engine;

/// <summary>Replaces files as a whole: after a crash or a power cut there is either the old version or the new one.</summary>
public static class AtomicFile
{
    /// <param name="ownerOnly">Only the current user may read the file. On Windows the folder's permissions decide.</param>
    public static void Write(string path, Action<Stream> fill, bool ownerOnly = false)
    {
        string unfinished = path + ".new";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // Locked until it is complete: another copy of the game may write the same file to a shared cache.
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, Share = FileShare.None };
        if (ownerOnly)
        {
            File.Delete(unfinished); // what is left of an interrupted write would keep its permissions
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        using (var stream = new FileStream(unfinished, options))
        {
            fill(stream);
            stream.Flush(flushToDisk: true); // or the new name could reach the disk before the content
        }
        File.Move(unfinished, path, overwrite: true);
    }
}
