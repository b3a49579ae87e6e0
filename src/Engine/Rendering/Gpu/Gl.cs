using System.Reflection;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>The OpenGL 3.3 functions and constants that the renderer uses, named without their prefix.</summary>
internal static unsafe class Gl
{
#pragma warning disable CS0649 // assigned by name in the static constructor
    public static readonly delegate* unmanaged<uint, void> ActiveTexture, BindVertexArray, Clear, CompileShader, CullFace, DepthFunc, Disable,
        DeleteShader, Enable, EnableVertexAttribArray, FrontFace, GenerateMipmap, LinkProgram, ReadBuffer, UseProgram;
    public static readonly delegate* unmanaged<uint, uint, void> AttachShader, BindBuffer, BindFramebuffer, BindTexture, BlendFunc;
    public static readonly delegate* unmanaged<uint, uint, uint, void> BindBufferBase, UniformBlockBinding;
    public static readonly delegate* unmanaged<uint, uint, uint, uint, void> BlendFuncSeparate;
    public static readonly delegate* unmanaged<byte, void> DepthMask;
    public static readonly delegate* unmanaged<double, void> ClearDepth;
    public static readonly delegate* unmanaged<float, float, void> PolygonOffset;
    public static readonly delegate* unmanaged<float, float, float, float, void> ClearColor, BlendColor;
    public static readonly delegate* unmanaged<int, int, int, int, void> Scissor, Viewport;
    public static readonly delegate* unmanaged<uint, uint> CreateShader, CheckFramebufferStatus;
    public static readonly delegate* unmanaged<uint> CreateProgram;
    public static readonly delegate* unmanaged<int, uint*, void> GenBuffers, GenFramebuffers, GenTextures, GenVertexArrays, DeleteBuffers,
        DeleteFramebuffers, DeleteTextures, DeleteVertexArrays, DrawBuffers;
    public static readonly delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    public static readonly delegate* unmanaged<uint, nint, nint, void*, void> BufferSubData;
    public static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D;
    public static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexSubImage2D;
    public static readonly delegate* unmanaged<uint, int, uint, int, int, byte, void> TexImage2DMultisample;
    public static readonly delegate* unmanaged<uint, uint, int, void> TexParameteri;
    public static readonly delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D;
    public static readonly delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels;
    public static readonly delegate* unmanaged<uint, int, uint, byte, int, void*, void> VertexAttribPointer;
    public static readonly delegate* unmanaged<uint, int, int, int, int, int, int, uint, uint, void*, void> TexImage3D;
    public static readonly delegate* unmanaged<uint, int, uint, void*, void> DrawElements;
    public static readonly delegate* unmanaged<uint, int, int, void> DrawArrays;
    public static readonly delegate* unmanaged<uint, byte*, int> GetUniformLocation;
    public static readonly delegate* unmanaged<uint, byte*, uint> GetUniformBlockIndex;
    public static readonly delegate* unmanaged<uint, uint, int*, void> GetProgramiv, GetShaderiv;
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetProgramInfoLog, GetShaderInfoLog;
    public static readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static readonly delegate* unmanaged<uint, byte*> GetString;
    public static readonly delegate* unmanaged<uint, uint, byte*> GetStringi;
    public static readonly delegate* unmanaged<uint, int*, void> GetIntegerv;
    public static readonly delegate* unmanaged<uint, int, float*, void> ClearBufferfv;
    public static readonly delegate* unmanaged<int, int, void> Uniform1i;
    public static readonly delegate* unmanaged<int, float, void> Uniform1f;
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform4fv;
    public static readonly delegate* unmanaged<void> Flush;

#pragma warning restore CS0649

    /// <summary>The address of a GL function by its full name, or 0.</summary>
    public static readonly Func<string, nint> Find = OperatingSystem.IsWindows() ? FromWindows() : OperatingSystem.IsMacOS() ? FromMacOS() : FromLinux();

    /// <summary>Loads every function; the window's context must be current.</summary>
    static Gl()
    {
        foreach (var field in typeof(Gl).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            if (!field.FieldType.IsFunctionPointer) continue;
            var address = Find("gl" + field.Name);
            if (address == 0) throw new NotSupportedException($"The graphics driver lacks gl{field.Name}");
            field.SetValue(null, address);
        }
    }

    public static int GetInteger(uint name)
    {
        int* values = stackalloc int[4]; // some queries answer with several
        GetIntegerv(name, values);
        return values[0];
    }

    private static Func<string, nint> FromMacOS()
    {
        var library = NativeLibrary.Load("/System/Library/Frameworks/OpenGL.framework/OpenGL");
        return name => Export(library, name);
    }

    private static Func<string, nint> FromLinux()
    {
        var library = NativeLibrary.Load("libGL.so.1");
        var find = (delegate* unmanaged<byte*, nint>)NativeLibrary.GetExport(library, "glXGetProcAddressARB");
        return name => GetProcAddress((nint)find, name);
    }

    private static Func<string, nint> FromWindows()
    {
        var library = NativeLibrary.Load("opengl32.dll");
        var find = NativeLibrary.GetExport(library, "wglGetProcAddress");
        // OpenGL 1.1 functions are plain exports; for them wglGetProcAddress returns a small error value.
        return name => GetProcAddress(find, name) is var address && address is < -1 or > 3 ? address : Export(library, name);
    }

    private static nint Export(nint library, string name) => NativeLibrary.TryGetExport(library, name, out var address) ? address : 0;

    private static nint GetProcAddress(nint find, string name)
    {
        var text = Marshal.StringToCoTaskMemUTF8(name);
        var address = ((delegate* unmanaged<byte*, nint>)find)((byte*)text);
        Marshal.FreeCoTaskMem(text);
        return address;
    }

    public const uint Triangles = 4, DepthBufferBit = 0x100, ColorBufferBit = 0x4000, Lequal = 0x203, Gequal = 0x206, One = 1, Zero = 0, SrcAlpha = 0x302,
        OneMinusSrcAlpha = 0x303, SrcColor = 0x300, ConstantAlpha = 0x8003, OneMinusConstantAlpha = 0x8004, Back = 0x405, Cw = 0x900,
        CullFaceMode = 0xB44, DepthTest = 0xB71, Blend = 0xBE2, ScissorTest = 0xC11, Texture2D = 0xDE1, Texture2DMultisample = 0x9100, TextureCubeMap = 0x8513,
        Texture2DArray = 0x8C1A, TextureCubeMapFace = 0x8515, UnsignedByte = 0x1401, UnsignedShort = 0x1403, UnsignedInt = 0x1405, Float = 0x1406,
        Int2101010 = 0x8D9F, Rgba = 0x1908, Red = 0x1903, DepthComponent = 0x1902, Rgba8 = 0x8058, R8 = 0x8229, Rgba16F = 0x881A, Rgba16 = 0x805B,
        DepthComponent24 = 0x81A6, DepthComponent32F = 0x8CAC, Framebuffer = 0x8D40, ColorAttachment0 = 0x8CE0,
        DepthAttachment = 0x8D00, FramebufferComplete = 0x8CD5, ArrayBuffer = 0x8892, ElementArrayBuffer = 0x8893, UniformBuffer = 0x8A11,
        StaticDraw = 0x88E4, StreamDraw = 0x88E0, FragmentShader = 0x8B30, VertexShader = 0x8B31, CompileStatus = 0x8B81, LinkStatus = 0x8B82,
        TextureMagFilter = 0x2800, TextureMinFilter = 0x2801, TextureWrapS = 0x2802, TextureWrapT = 0x2803, TextureWrapR = 0x8072,
        TextureBaseLevel = 0x813C, TextureMaxLevel = 0x813D, TextureMaxAnisotropy = 0x84FE, TextureCompareMode = 0x884C,
        Nearest = 0x2600, Linear = 0x2601, LinearMipmapLinear = 0x2703, LinearMipmapNearest = 0x2701,
        RepeatWrap = 0x2901, ClampToEdge = 0x812F, CompareRefToTexture = 0x884E, PolygonOffsetFill = 0x8037,
        Renderer = 0x1F01, Color = 0x1800, Depth = 0x1801, DepthWriteMask = 0xB72, Texture0 = 0x84C0;
}
