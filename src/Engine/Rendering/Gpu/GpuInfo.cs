using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>What the OpenGL driver says about itself. Needs a current context.</summary>
internal static unsafe class GpuInfo
{
    private const uint NumExtensions = 0x821D, Extensions = 0x1F03, DedicatedKilobytesNvx = 0x9047, FreeTextureKilobytesAti = 0x87FC,
        ShadingLanguageVersion = 0x8B8C;

    private static readonly string Name = Text(Gl.Renderer);
    public static readonly string ShaderLevel = Text(ShadingLanguageVersion);
    private static readonly HashSet<string> Supported =
        [.. Enumerable.Range(0, Gl.GetInteger(NumExtensions)).Select(static i => Marshal.PtrToStringUTF8((nint)Gl.GetStringi(Extensions, (uint)i))!)];

    public static readonly bool IsSoftware = IsSoftwareRenderer(Name);
    public static readonly bool HasAnisotropy = Has("GL_EXT_texture_filter_anisotropic") || Has("GL_ARB_texture_filter_anisotropic");

    /// <summary>
    /// Video memory in megabytes. Core OpenGL can't tell, but the drivers of discrete GPUs have extensions that do. Any other GPU counts as
    /// small integrated graphics, except on a Mac, whose driver has neither extension.
    /// </summary>
    public static readonly int MemoryMegabytes = IsSoftware ? 512
        : Name.Contains("Intel") && !Name.Contains("Arc") ? 1024
        : Has("GL_NVX_gpu_memory_info") ? Math.Max(Gl.GetInteger(DedicatedKilobytesNvx) / 1024, 512)
        : Has("GL_ATI_meminfo") ? Math.Max(Gl.GetInteger(FreeTextureKilobytesAti) / 1024, 512)
        : OperatingSystem.IsMacOS() || Name.Contains("Arc") ? 4096
        : 1024;

    private static string Text(uint name) => Marshal.PtrToStringUTF8((nint)Gl.GetString(name)) ?? "";
    public static bool Has(string extension) => Supported.Contains(extension);

    private static bool IsSoftwareRenderer(string name) =>
        Array.Exists(["llvmpipe", "softpipe", "SwiftShader", "Basic Render Driver", "Software Renderer"], name.Contains);
}
