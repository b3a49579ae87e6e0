using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tolerance.Engine.Audio;

/// <summary>The sound card. It asks for samples on a thread of its own.</summary>
internal static unsafe class AudioOutput
{
    private static Mixer? source;
    private static AudioStream stream;

    /// <summary>False when the machine has no sound device: then the game is silent and otherwise the same.</summary>
    public static bool Open(Mixer mixer)
    {
        if (!MayHaveDevice()) return false;
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady()) return false;
        source = mixer;
        stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        return true;
    }

    public static void Close()
    {
        if (source == null) return;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        source = null;
    }

    /// <summary>On Linux a failed search for a device fills the terminal with complaints, so look first.</summary>
    private static bool MayHaveDevice() =>
        !OperatingSystem.IsLinux() || File.Exists("/dev/snd/timer") || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
            || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run", "pulse", "native"));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames) => source!.Render(new Span<float>(buffer, (int)frames * 2));
}
