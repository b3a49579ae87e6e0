using System.Globalization;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.Gpu;

/// <summary>
/// A program and everything around it for which a driver compiles it anew: kinds of pictures, target, blending, vertices. Written down where
/// the game draws, it can be drawn again with a single triangle and none of the game's things.
/// </summary>
/// <param name="Defines">With FINISH it is drawn once for each finish that moves.</param>
/// <param name="State">Numbers in the order in which <see cref="Read"/> asks for them.</param>
internal sealed unsafe record TrialDrawing(string Vertex, string Fragment, string Defines, string Samplers, string State)
{
    private const uint SamplesOfTarget = 0x80A9, CurrentProgram = 0x8B8D, ActiveUniforms = 0x8B86, KindOfAttachment = 0x8CD0, NumbersOfAttachment = 0x8211, BitsOfRed = 0x8212;
    /// <summary>What a target's colours are; their bits are added to it.</summary>
    private const int Floats = 0x1406, Fractions = 0x8C17;
    private static readonly uint[] Switches = [Gl.Blend, Gl.DepthTest, Gl.CullFaceMode, Gl.SeamlessCubes],
        Ways = [0xB74, 0xB72, 0x80C9, 0x80C8, 0x80CB, 0x80CA]; // depth: comparison, writing; blending: colour from, to, alpha from, to
    private static readonly uint[] Sampling =
    [
        Gl.TextureMinFilter, Gl.TextureMagFilter, Gl.TextureWrapS, Gl.TextureWrapT, Gl.TextureWrapR, Gl.TextureCompareMode,
        Gl.TextureBaseLevel, Gl.TextureMaxLevel, Gl.TextureMaxAnisotropy,
    ];

    /// <summary>All that were drawn since the writing began; null while nobody writes.</summary>
    private static OrderedDictionary<TrialDrawing, bool>? met;
    /// <summary>By the numbers that the present thread's context has given them.</summary>
    [ThreadStatic] private static Dictionary<uint, TrialDrawing>? programs;

    /// <summary>What players meet first, in that order.</summary>
    public static TrialDrawing[] Usual
    {
        get
        {
            using var list = new StreamReader(typeof(TrialDrawing).Assembly.GetManifestResourceStream("Shaders/usual.txt")!);
            return [.. list.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(Parse)];
        }
    }

    public static void Write() => met = [];
    /// <summary>How many of those written down aren't usual.</summary>
    public static int CountUnusual() => met!.Keys.Except(Usual).Count();
    public static void Save(string file) => File.WriteAllLines(file, met!.Keys.Select(static one => one.ToLine()));

    private string ToLine() => string.Join('|', Vertex, Fragment, Defines, Samplers, State);
    private static TrialDrawing Parse(string line) => line.Split('|') is [var vertex, var fragment, var defines, var samplers, var state]
        ? new(vertex, fragment, defines, samplers, state) : throw new FormatException($"This is no trial drawing: {line}");

    public static void Know(uint program, string vertex, string fragment, string[] samplers, string defines) =>
        (programs ??= [])[program] = new(vertex, fragment, defines.Replace("#define ", "").Replace('\n', ' ').Trim(), string.Join(' ', samplers), "");

    /// <summary>Before each drawing: writes it down if it is the first of its kind.</summary>
    public static void Note()
    {
        if (met == null) return;
        int program;
        Gl.GetIntegerv(CurrentProgram, &program);
        if (!programs!.TryGetValue((uint)program, out var known)) return;
        var drawing = known with { State = Read((uint)program) };
        lock (met) met.TryAdd(drawing, true);
    }

    private static string Read(uint program)
    {
        var all = new List<int>();
        int value, samples;
        foreach (var name in Switches.Concat(Ways)) { Gl.GetIntegerv(name, &value); all.Add(value); }
        if (all[0] == 0) CollectionsMarshal.AsSpan(all)[^4..].Clear(); // how it would blend, if it did
        Gl.GetIntegerv(SamplesOfTarget, &samples);
        all.Add(samples);
        foreach (var part in new[] { Gl.ColorAttachment0, Gl.DepthAttachment })
        {
            Gl.GetFramebufferAttachmentParameteriv(Gl.DrawFramebuffer, part, KindOfAttachment, &value);
            var bits = 0;
            if (value != 0)
            {
                Gl.GetFramebufferAttachmentParameteriv(Gl.DrawFramebuffer, part, NumbersOfAttachment, &value);
                Gl.GetFramebufferAttachmentParameteriv(Gl.DrawFramebuffer, part, BitsOfRed, &bits);
            }
            all.Add(value + bits);
        }
        for (uint place = 0; place < 9; place++)
        {
            nint offset;
            // On, count, type, normalized, stride
            foreach (var name in new uint[] { 0x8622, 0x8623, 0x8625, 0x886A, 0x8624 })
            {
                Gl.GetVertexAttribiv(place, name, &value);
                all.Add(value);
            }
            Gl.GetVertexAttribPointerv(place, 0x8645, &offset);
            all.Add((int)offset);
        }
        int uniforms;
        Gl.GetProgramiv(program, ActiveUniforms, &uniforms);
        var text = stackalloc byte[64];
        for (uint i = 0; i < uniforms; i++)
        {
            int length, count, slot;
            uint type;
            Gl.GetActiveUniform(program, i, 64, &length, &count, &type, text);
            if (TargetOf(type) is not (not 0 and var target)) continue;
            Gl.GetUniformiv(program, Gl.GetUniformLocation(program, text), &slot);
            Gl.ActiveTexture(Gl.Texture0 + (uint)slot);
            all.Add(slot);
            all.Add((int)target);
            foreach (var name in Sampling)
            {
                value = 0;
                if (target != Gl.Texture2DMultisample) Gl.GetTexParameteriv(target, name, &value);
                all.Add(value);
            }
            var side = target == Gl.TextureCubeMap ? Gl.TextureCubeMapFace : target;
            var level = all[^3];
            foreach (var name in new uint[] { 0x1003, 0x1000, 0x1001 })
            {
                Gl.GetTexLevelParameteriv(side, level, name, &value);
                all.Add(name == 0x1003 ? value : Like(value));
            }
            Gl.GetTexLevelParameteriv(side, level + 1, 0x1000, &value);
            all.Add(value > 0 ? 1 : 0);
        }
        return string.Join(' ', all);

        // What counts is whether a side is a power of two.
        static int Like(int size) => size <= 1 ? 1 : int.IsPow2(size) ? 8 : 12;
    }

    private static uint TargetOf(uint sampler) => sampler switch
    {
        0x8B5E or 0x8B62 => Gl.Texture2D, 0x8B60 => Gl.TextureCubeMap, 0x8DC1 => Gl.Texture2DArray, 0x9108 => Gl.Texture2DMultisample, _ => 0,
    };

    public bool WantsFinish => Defines.Contains("FINISH");

    /// <summary>Draws it in the context that is current, which nothing else uses: what is made here goes with it.</summary>
    public void Draw(string finish)
    {
        var rest = new Queue<int>(State.Split(' ').Select(static word => int.Parse(word, CultureInfo.InvariantCulture)));
        int Next() => rest.Dequeue();
        uint made;
        var program = new GpuProgram(Vertex, Fragment, Samplers.Split(' '), finish,
            string.Concat(Defines.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static name => $"#define {name}\n")));
        foreach (var name in Switches) if (Next() != 0) Gl.Enable(name); else Gl.Disable(name);
        Gl.DepthFunc((uint)Next());
        Gl.DepthMask((byte)Next());
        Gl.BlendFuncSeparate((uint)Next(), (uint)Next(), (uint)Next(), (uint)Next());
        int samples = Next(), color = Next(), depth = Next();
        Gl.GenFramebuffers(1, &made);
        Gl.BindFramebuffer(Gl.Framebuffer, made);
        Attach(Gl.ColorAttachment0, color, color switch { Floats + 16 => PixelKind.Light, Fractions + 16 => PixelKind.Seen, _ => PixelKind.Color });
        Attach(Gl.DepthAttachment, depth, PixelKind.Depth);
        uint parts = color == 0 ? 0 : Gl.ColorAttachment0;
        Gl.DrawBuffers(1, &parts);
        Gl.Viewport(0, 0, 8, 8);
        Gl.GenVertexArrays(1, &made);
        Gl.BindVertexArray(made);
        Gl.GenBuffers(1, &made);
        Gl.BindBuffer(Gl.ArrayBuffer, made);
        var nothing = stackalloc byte[512];
        new Span<byte>(nothing, 512).Clear();
        Gl.BufferData(Gl.ArrayBuffer, 512, nothing, Gl.StaticDraw);
        for (uint place = 0; place < 9; place++)
        {
            int on = Next(), count = Next(), type = Next(), normalized = Next(), stride = Next(), offset = Next();
            if (on == 0) continue;
            Gl.EnableVertexAttribArray(place);
            Gl.VertexAttribPointer(place, count, (uint)type, (byte)normalized, stride, (void*)offset);
        }
        while (rest.Count > 0)
        {
            Gl.ActiveTexture(Gl.Texture0 + (uint)Next());
            var target = (uint)Next();
            Gl.GenTextures(1, &made);
            Gl.BindTexture(target, made);
            var sampling = Sampling.Select(_ => Next()).ToArray();
            int format = Next(), width = Next(), height = Next(), steps = Next();
            var (layout, numbers) = format == Gl.DepthComponent24 ? (Gl.DepthComponent, Gl.UnsignedInt)
                : format == Gl.R8 ? (Gl.Red, Gl.UnsignedByte)
                : (Gl.Rgba, Gl.UnsignedByte);
            if (target == Gl.Texture2DMultisample) { Gl.TexImage2DMultisample(target, 4, (uint)format, width, height, 1); continue; }
            if (target == Gl.Texture2DArray) Gl.TexImage3D(target, 0, format, width, height, 8, 0, layout, numbers, null);
            else for (uint side = 0; side < (target == Gl.TextureCubeMap ? 6 : 1); side++)
                Gl.TexImage2D(target == Gl.TextureCubeMap ? Gl.TextureCubeMapFace + side : target, 0, format, width, height, 0, layout, numbers, null);
            if (steps > 0) Gl.GenerateMipmap(target);
            for (var i = 0; i < sampling.Length; i++)
                if (Sampling[i] != Gl.TextureBaseLevel && Sampling[i] != Gl.TextureMaxLevel) Gl.TexParameteri(target, Sampling[i], sampling[i]);
        }
        program.Use();
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        Gl.Finish();

        void Attach(uint part, int numbers, PixelKind kind)
        {
            if (numbers == 0) return;
            uint texture;
            var target = samples > 1 ? Gl.Texture2DMultisample : Gl.Texture2D;
            Gl.GenTextures(1, &texture);
            Gl.ActiveTexture(Gl.Texture0 + 15);
            Gl.BindTexture(target, texture);
            if (samples > 1) Gl.TexImage2DMultisample(target, samples, kind.Stored, 8, 8, 1);
            else Gl.TexImage2D(target, 0, (int)kind.Stored, 8, 8, 0, kind.Layout, kind.Type, null);
            Gl.FramebufferTexture2D(Gl.Framebuffer, part, target, texture, 0);
        }
    }
}
