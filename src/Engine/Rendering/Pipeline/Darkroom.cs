using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Makes pictures from cameras' light.</summary>
internal sealed unsafe class Darkroom
{
    private readonly Sheet sheet = new();
    private readonly FrameBlock block = new();
    private readonly GpuProgram
        spread = new("full.vs", "spread.fs", ["light"]),
        glare = new("full.vs", "spread.fs", ["light"], defines: "#define FIRST\n"),
        copy = new("full.vs", "copy.fs", ["picture"]);
    /// <summary>What turns light into colours, for each mix of what a picture asks for.</summary>
    private readonly Dictionary<(EdgeSmoothing Edges, bool Fringes, bool Smears), GpuProgram> toners = [];
    /// <summary>Made for the first picture that asks for it.</summary>
    private GpuProgram? average;

    /// <summary>Compiles the variants that the present settings can ask for during play.</summary>
    public void WarmUp()
    {
        Toner(EdgeSmoothing.None, false, false);
        foreach (var fringes in (ReadOnlySpan<bool>)[false, true])
        {
            Toner(Graphics.edges, fringes, false);
            Toner(Graphics.edges, fringes, Graphics.motionBlur);
        }
    }

    /// <summary>Makes the picture of a negative, stretched where that is smaller.</summary>
    /// <param name="tray">Where the steps on the way are kept, from one picture to the next.</param>
    public void Print(in Negative negative, ref Tray? tray, GpuTarget into)
    {
        var light = negative.Light;
        if (negative.IsDeveloped)
        {
            Copy(light.Color!, into);
            return;
        }
        tray = Tray.For(light, tray);
        if (negative.IsAveraged)
        {
            Develop(negative, tray, tray.Toned);
            Average(negative, tray);
            Copy(tray.Past.Color!, into);
            return;
        }
        var fits = light.Width == into.Width && light.Height == into.Height;
        Develop(negative, tray, fits ? into : tray.Toned, stretched: !fits);
        if (!fits) Copy(tray.Toned.Color!, into);
    }

    /// <summary>Lays a picture over earlier ones of the same scene, so that each counts the same.</summary>
    /// <param name="number">Which one it is, counted from 1.</param>
    public void Add(in Negative negative, ref Tray? tray, GpuTarget sum, int number)
    {
        tray = Tray.For(negative.Light, tray);
        Develop(negative, tray, tray.Toned);
        if (number > 1) Gl.Enable(Gl.Blend);
        Gl.BlendColor(0, 0, 0, 1f / number);
        Gl.BlendFunc(Gl.ConstantAlpha, Gl.OneMinusConstantAlpha);
        copy.Use();
        sheet.Fill(sum, tray.Toned.Color!);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Fills a target with a picture, stretched where it is smaller.</summary>
    public void Copy(GpuTexture from, GpuTarget into)
    {
        Sheet.Begin();
        copy.Use();
        sheet.Fill(into, from);
    }

    /// <summary>Turns light into colours.</summary>
    /// <param name="stretched">Its edges are made sharper, for it will be stretched.</param>
    private void Develop(in Negative negative, Tray tray, GpuTarget into, bool stretched = false)
    {
        Sheet.Begin();
        var light = negative.Light;
        if (negative.Mood.W > 0)
        {
            Spread(glare, light, tray.Quarter, 1);
            Spread(spread, tray.Quarter, tray.Glow, 0);
        }
        var program = Toner(negative.Edges, negative.Fringes > 0, negative.IsSmeared);
        program.Use();
        if (negative.Edges == EdgeSmoothing.Fast) program.Set("sharpness", stretched ? 0.5f : 0);
        if (negative.Fringes > 0) program.Set("lens", new Vector4(negative.Fringes, 0, 0, 0));
        if (negative.IsSmeared)
        {
            Describe(negative);
            negative.Back.Set(program);
            light.Depth!.Bind(2);
        }
        program.Set("mood", negative.Mood);
        sheet.Fill(into, light.Color!, negative.Mood.W > 0 ? tray.Glow.Color! : light.Color!);
    }

    /// <summary>Takes a finished picture into the average of those before it.</summary>
    private void Average(in Negative negative, Tray tray)
    {
        average ??= new("full.vs", "average.fs", ["picture", "past", "depth"]);
        average.Use();
        Describe(negative);
        negative.Back.Set(average);
        var known = negative.GoesOn && tray.HasPast;
        average.Set("known", known ? 1 : 0);
        negative.Light.Depth!.Bind(2);
        sheet.Fill(tray.Present, tray.Toned.Color!, (known ? tray.Past : tray.Toned).Color!);
        tray.Pass();
    }

    private void Describe(in Negative negative)
    {
        var light = negative.Light;
        block.Set(new() { Clip = negative.Clip, Screen = new(light.Width, light.Height, 1f / light.Width, 1f / light.Height) });
    }

    private void Spread(GpuProgram program, GpuTarget from, GpuTarget to, float least)
    {
        program.Use();
        program.Set("step", new Vector4(1f / from.Width, 1f / from.Height, least, 0));
        sheet.Fill(to, from.Color!);
    }

    private GpuProgram Toner(EdgeSmoothing edges, bool fringes, bool smears)
    {
        if (toners.TryGetValue((edges, fringes, smears), out var known)) return known;
        var defines = edges switch { EdgeSmoothing.Fast => "#define SOFTEN\n", EdgeSmoothing.Morphological => "#define REDRAW\n", _ => "" }
            + (fringes ? "#define FRINGES\n" : "") + (smears ? "#define SMEAR\n" : "");
        return toners[(edges, fringes, smears)] = new("full.vs", "tone.fs", ["light", "glow", "depth"], defines: defines);
    }
}
