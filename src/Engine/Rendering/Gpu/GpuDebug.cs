using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>Switches for tests that expose what one driver forgives and another doesn't.</summary>
internal static unsafe class GpuDebug
{
    private const uint Output = 0x92E0, OutputSynchronous = 0x8242, TypeError = 0x824C, TypeUndefinedBehavior = 0x824E;

    /// <summary>Fills new render targets with NaN and garbage instead of zeros, so that a pass which reads what nothing wrote shows in the image.</summary>
    public static bool PoisonTargets { get; set; }

    /// <summary>Logs every GL error from now on.</summary>
    /// <returns>False if the driver has no debug output.</returns>
    public static bool LogErrors()
    {
        if (!GpuInfo.Has("GL_KHR_debug")) return false;
        delegate* unmanaged<uint, uint, uint, uint, int, byte*, void*, void> callback = &OnMessage;
        ((delegate* unmanaged<void*, void*, void>)Gl.Find("glDebugMessageCallback"))(callback, null);
        Gl.Enable(Output);
        Gl.Enable(OutputSynchronous);
        return true;
    }

    [UnmanagedCallersOnly]
    private static void OnMessage(uint source, uint type, uint id, uint severity, int length, byte* message, void* user)
    {
        if (type is TypeError or TypeUndefinedBehavior) Log.Error($"OpenGL: {Marshal.PtrToStringUTF8((nint)message)}");
    }
}
