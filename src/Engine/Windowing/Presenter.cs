using System.Collections.Concurrent;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Makes the window's pictures and shows them. Where the processor draws, whoever reads a picture that was just drawn waits until all its pixels
/// are filled, and so does whoever shows it. There a thread of its own waits, with a drawing context of its own, while the game goes on to the
/// next picture.
/// </summary>
internal sealed unsafe class Presenter : IDisposable
{
    private enum Errand { Print, Read, Show, End }

    private readonly ConcurrentQueue<Errand> errands = new();
    private readonly SemaphoreSlim given = new(0), shown = new(1), read = new(0);
    private readonly SideContext? context;
    private readonly Thread? thread;
    private Printer? printer;
    private Print next;
    private PixelTexture? picture;
    private bool isPrinted; // and not yet shown
    private static volatile bool isPrinting;

    /// <param name="aside">On a thread of its own, if the system lets two threads share one window.</param>
    public Presenter(bool aside)
    {
        context = aside ? SideContext.TryMake(shared: true) : null;
        if (context == null)
        {
            printer = new();
            return;
        }
        thread = new Thread(Run) { Name = "Presenter", IsBackground = true };
        thread.Start();
    }

    /// <summary>
    /// Whether a picture is in the making. Its steps wait for each other, and for whatever else is given to the driver in that time.
    /// </summary>
    public static bool IsPrinting => isPrinting;

    /// <summary>Fills the window, after its last picture has been shown.</summary>
    public void Print(in Print print)
    {
        Await();
        next = print;
        isPrinting = thread != null;
        Give(Errand.Print);
    }

    /// <summary>What was last printed.</summary>
    public PixelTexture Read()
    {
        Give(Errand.Read);
        read.Wait();
        return picture!;
    }

    /// <summary>Shows what was printed.</summary>
    /// <returns>False if the window has to do it by itself.</returns>
    public bool Show()
    {
        if (thread == null) return false;
        Await();
        isPrinted = false;
        Give(Errand.Show);
        return true;
    }

    public void Dispose()
    {
        Give(Errand.End);
        thread?.Join();
    }

    /// <summary>Waits until the last picture is shown.</summary>
    public void Await()
    {
        if (!isPrinted && thread != null) shown.Wait();
        isPrinted = true;
    }

    private void Give(Errand errand)
    {
        if (thread == null)
        {
            Do(errand);
            return;
        }
        Gl.Flush(); // from here on everything is being filled
        errands.Enqueue(errand);
        given.Release();
    }

    private void Run()
    {
        context!.Enter();
        printer = new();
        for (var goesOn = true; goesOn;)
        {
            given.Wait();
            goesOn = errands.TryDequeue(out var errand) && errand != Errand.End;
            Do(errand);
        }
        context.Dispose();
    }

    private void Do(Errand errand)
    {
        switch (errand)
        {
            case Errand.Print:
                printer!.Make(next);
                break;
            case Errand.Read:
                picture = printer!.Read();
                read.Release();
                break;
            case Errand.Show:
                context!.Show();
                isPrinting = false;
                shown.Release();
                break;
        }
    }
}
