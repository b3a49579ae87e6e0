using System.Runtime.InteropServices;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

namespace Tolerance.Content.Sounds;

/// <summary>A group of sounds that are synthesised together and cached in one file, so that only the first launch pays for synthesis.</summary>
internal sealed class SoundBank(string name, IReadOnlyList<(AudioClip Clip, Synthesis.SoundRecipe[] Takes)> sounds)
{
    /// <summary>Cache key: files written by another build are regenerated.</summary>
    private static readonly Guid Version = typeof(SoundBank).Module.ModuleVersionId;
    /// <summary>Leaves the other half to the game, which is showing its first screen.</summary>
    internal static readonly ParallelOptions HalfTheCores = new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };

    /// <summary>Fills the clips. Slow; meant for a background thread.</summary>
    /// <param name="wanted">Checked before the clips are filled, since another bank may have been requested for them meanwhile.</param>
    public void Load(string? folder, Func<bool>? wanted = null)
    {
        string? path = folder == null ? null : Path.Combine(folder, name + ".sounds");
        if (path == null || !TryRead(path, out Samples[][] samples))
        {
            samples = Make();
            if (path != null) Write(path, samples);
        }
        if (wanted?.Invoke() == false) return;
        for (int i = 0; i < sounds.Count; i++) sounds[i].Clip.SetVariants(samples[i]);
    }

    private Samples[][] Make()
    {
        Samples[][] made = [.. sounds.Select(sound => new Samples[sound.Takes.Length])];
        Parallel.ForEach(sounds.SelectMany((sound, i) => sound.Takes.Select((recipe, take) => (recipe, i, take))), HalfTheCores,
            job => made[job.i][job.take] = job.recipe.Make().ToSamples());
        return made;
    }

    private bool TryRead(string path, out Samples[][] samples)
    {
        samples = [.. sounds.Select(sound => new Samples[sound.Takes.Length])];
        if (!File.Exists(path)) return false;
        try
        {
            using var file = new BinaryReader(File.OpenRead(path));
            if (new Guid(file.ReadBytes(16)) != Version) return false;
            foreach (Samples[] takes in samples)
                for (int take = 0; take < takes.Length; take++)
                {
                    int channels = file.ReadByte(), count = file.ReadInt32();
                    if (channels is not (1 or 2) || count < 0 || count * 2L > file.BaseStream.Length - file.BaseStream.Position)
                        throw new InvalidDataException("invalid channel or sample count");
                    var data = new short[count];
                    file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(data.AsSpan()));
                    takes[take] = new Samples(data, channels);
                }
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
        {
            Log.Warning($"The sound cache is unreadable and will be rebuilt ({path}: {e.Message})");
            return false;
        }
    }

    private static void Write(string path, Samples[][] samples)
    {
        try
        {
            AtomicFile.Write(path, stream =>
            {
                var file = new BinaryWriter(stream);
                file.Write(Version.ToByteArray());
                foreach (Samples take in samples.SelectMany(takes => takes))
                {
                    file.Write((byte)take.Channels);
                    file.Write(take.Data.Length);
                    file.Write(MemoryMarshal.AsBytes(take.Data.AsSpan()));
                }
            });
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The sound cache could not be written: {e.Message}");
        }
    }
}
