using System.Numerics;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;

namespace Tolerance.Engine.Gpu;

/// <summary>A compiled pair of shaders, read from this assembly's resources.</summary>
internal sealed unsafe class GpuProgram
{
    private readonly uint handle;
    private readonly Dictionary<string, int> places = [];

    /// <param name="samplers">Names of the pictures, in the order of the slots they are bound to.</param>
    /// <param name="extra">GLSL that takes the place of the line "//#extra".</param>
    public GpuProgram(string vertex, string fragment, string[] samplers, string extra = "", string defines = "")
    {
        handle = Gl.CreateProgram();
        Compile(Gl.VertexShader, vertex, extra, defines);
        Compile(Gl.FragmentShader, fragment, extra, defines);
        Gl.LinkProgram(handle);
        int linked;
        Gl.GetProgramiv(handle, Gl.LinkStatus, &linked);
        if (linked == 0) throw new InvalidOperationException($"Shader {vertex} + {fragment}: {Message(Gl.GetProgramInfoLog, handle)}");
        fixed (byte* name = "Frame\0"u8)
        {
            var block = Gl.GetUniformBlockIndex(handle, name);
            if (block != uint.MaxValue) Gl.UniformBlockBinding(handle, block, 0);
        }
        Use();
        for (var slot = 0; slot < samplers.Length; slot++) Gl.Uniform1i(Place(samplers[slot]), slot);
    }

    public void Use() => Gl.UseProgram(handle);

    public void Set(string name, float value) => Gl.Uniform1f(Place(name), value);
    public void Set(string name, Vector4 value) => Gl.Uniform4fv(Place(name), 1, &value.X);
    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values) Gl.Uniform4fv(Place(name), values.Length, &first->X);
    }

    private int Place(string name)
    {
        if (places.TryGetValue(name, out var place)) return place;
        fixed (byte* text = Encoding.ASCII.GetBytes(name + "\0")) place = Gl.GetUniformLocation(handle, text);
        return places[name] = place;
    }

    private void Compile(uint kind, string file, string extra, string defines)
    {
        var source = "#version 330\n" + defines + "\n" + Read("frame.glsl") + Read(file).Replace("//#extra", extra).Replace("//#lens", Read("lens.glsl")).Replace("//#light", Read("light.glsl"));
        var shader = Gl.CreateShader(kind);
        fixed (byte* text = Encoding.UTF8.GetBytes(source + "\0")) Gl.ShaderSource(shader, 1, &text, null);
        Gl.CompileShader(shader);
        int compiled;
        Gl.GetShaderiv(shader, Gl.CompileStatus, &compiled);
        if (compiled == 0) throw new InvalidOperationException($"Shader {file}: {Message(Gl.GetShaderInfoLog, shader)}");
        Gl.AttachShader(handle, shader);
        Gl.DeleteShader(shader);
    }

    private static string Read(string file)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream("Shaders/" + file)
            ?? throw new FileNotFoundException($"The shader {file} is not in the assembly");
        return new StreamReader(stream).ReadToEnd();
    }

    private static string Message(delegate* unmanaged<uint, int, int*, byte*, void> read, uint from)
    {
        var text = stackalloc byte[4096];
        read(from, 4096, null, text);
        return Marshal.PtrToStringUTF8((nint)text) ?? "";
    }
}
