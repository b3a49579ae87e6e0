using System.Security.Cryptography;
using System.Text;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Where the processor draws, its driver compiles a program at the first drawing with it, and the picture stands still for so long. On a
/// machine's first start, threads with contexts of their own draw everything usual once, in the order in which players meet it: the driver keeps
/// what it has compiled on disk, and finds it there when the game itself comes to it.
/// </summary>
internal sealed class Forerunner : IDisposable
{
    private const int Threads = 4;

    private readonly string name;
    private readonly IEnumerator<(TrialDrawing Drawing, string Finish)> rest;
    private readonly Thread[] threads;
    private int working;
    private volatile bool ends;

    public Forerunner()
    {
        name = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(typeof(Forerunner).Module.ModuleVersionId + GpuProgram.Driver)))[..16];
        rest = All(TrialDrawing.Usual).GetEnumerator();
        threads = [.. Enumerable.Range(0, Threads).Select(static _ => SideContext.TryMake(shared: false)).OfType<SideContext>()
            .Select(context => new Thread(() => Run(context)) { Name = "Forerunner", IsBackground = true })];
        working = threads.Length;
        foreach (var thread in threads) thread.Start();
    }

    /// <summary>Waits for the drawings that have begun.</summary>
    public void Dispose()
    {
        ends = true;
        foreach (var thread in threads) thread.Join();
    }

    /// <summary>Finishes that move come last: few players have one on their first day.</summary>
    private static IEnumerable<(TrialDrawing, string)> All(TrialDrawing[] usual)
    {
        foreach (var drawing in usual) if (!drawing.WantsFinish) yield return (drawing, "");
        foreach (var finish in Shader.withSource)
            foreach (var drawing in usual) if (drawing.WantsFinish) yield return (drawing, finish.Source);
    }

    private void Run(SideContext context)
    {
        SpareTime.Enter();
        context.Enter();
        while (Next() is var (drawing, finish))
        {
            try { drawing.Draw(finish); }
            // The game does without: it only stands still a little more often.
            catch (Exception e) when (e is InvalidOperationException or IOException) { Log.Warning($"The driver can't be made ready: {e.Message}"); }
        }
        context.Dispose();
        if (Interlocked.Decrement(ref working) == 0 && !ends) Done.Write(static file => file.WriteByte(1));
    }

    private (TrialDrawing, string)? Next()
    {
        // The folder is known only when the game has begun, a moment after the window.
        if (Done.Read() != null) ends = true;
        lock (rest) return !ends && rest.MoveNext() ? rest.Current : null;
    }

    /// <summary>Tells later starts that this driver knows all drawings of this engine.</summary>
    private KeptFile Done => new("drawings", name, 1);
}
