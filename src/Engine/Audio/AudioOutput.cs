using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tolerance.Engine.Audio;

/// <summary>The audio device. It pulls samples on its own thread.</summary>
internal static unsafe partial class AudioOutput
{
    /// <summary>Raylib asks the sound server for 30 ms, which is less than the callback misses while a page opens and garbage is collected.</summary>
    private const string BufferMilliseconds = "60";
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);
    private static Mixer? source;
    private static AudioStream stream;

    /// <summary>False if there is no audio device; the game then runs silently.</summary>
    public static bool Open(Mixer mixer)
    {
        if (!MayHaveDevice()) return false;
        if (OperatingSystem.IsLinux()) _ = SetEnvironment("PULSE_LATENCY_MSEC", BufferMilliseconds, overwrite: 0);
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady()) return false;
        source = mixer;
        stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        return true;
    }

    /// <summary>For the end of the process. Raylib waits for the device's thread, which never ends if the sound server has gone away meanwhile.</summary>
    public static void Close()
    {
        if (source == null) return;
        var closing = new Thread(static () =>
        {
            Raylib.UnloadAudioStream(stream);
            Raylib.CloseAudioDevice();
        }) { IsBackground = true };
        closing.Start();
        closing.Join(CloseTimeout);
    }

    /// <summary>On Linux, probing for a missing device floods the terminal with errors, so check first.</summary>
    private static bool MayHaveDevice() =>
        !OperatingSystem.IsLinux() || File.Exists("/dev/snd/timer") || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
            || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run", "pulse", "native"));

    /// <summary>.NET's own method doesn't reach native libraries.</summary>
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames) => source!.Render(new Span<float>(buffer, (int)frames * 2));
}
