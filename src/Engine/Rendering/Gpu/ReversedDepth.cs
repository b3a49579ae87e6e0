namespace Tolerance.Engine.Gpu;

/// <summary>
/// Reversed depth for the scene: a float buffer that holds 1 at the near plane and 0 at the far one. Floats are finest around 0, so that distant surfaces
/// don't flicker although the near plane is only 2 cm from the eye. Drivers without clip control keep 24 bits in the usual direction.
/// </summary>
internal static unsafe class ReversedDepth
{
    private const uint LowerLeft = 0x8CA1, NegativeOneToOne = 0x935E, ZeroToOne = 0x935F;

    private static readonly delegate* unmanaged<uint, uint, void> ClipControl =
        GpuInfo.Has("GL_ARB_clip_control") ? (delegate* unmanaged<uint, uint, void>)Gl.Find("glClipControl") : null;

    public static bool IsSupported => ClipControl != null;

    /// <summary>Switches between the scene's depth and the usual one, which shadow maps and the UI keep.</summary>
    public static void Enable(bool reversed)
    {
        reversed &= IsSupported;
        if (IsSupported) ClipControl(LowerLeft, reversed ? ZeroToOne : NegativeOneToOne);
        Gl.DepthFunc(reversed ? Gl.Gequal : Gl.Lequal);
        Gl.ClearDepth(reversed ? 0 : 1);
    }
}
