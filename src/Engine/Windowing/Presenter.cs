using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Makes the window's pictures and shows them. Where the processor draws, whoever reads a picture that was just drawn waits until all its pixels
/// are filled, and so does whoever shows it. There a thread of its own waits, with a drawing context of its own, while the game goes on to the
/// next picture.
/// </summary>
internal sealed unsafe class Presenter : IDisposable
{
    private enum Errand { Print, Read, Rest, Show, End }

    private readonly Queue<Errand> errands = new();
    private readonly SemaphoreSlim given = new(0), shown = new(1), done = new(0);
    private readonly SideContext? context;
    private readonly Thread? thread;
    private Printer? printer;
    private Print next;
    private PixelTexture? picture;
    private bool isOpen; // the window, for the next picture
    private static volatile bool isPrinting;

    /// <param name="aside">On a thread of its own, if the system lets two threads share one window.</param>
    public Presenter(bool aside)
    {
        context = aside ? SideContext.TryMake(shared: true) : null;
        if (context == null)
        {
            printer = new(aside: false);
            return;
        }
        thread = new Thread(Run) { Name = "Presenter", IsBackground = true };
        thread.Start();
    }

    /// <summary>
    /// Whether a picture is in the making. Its steps wait for each other, and for whatever else is given to the driver in that time.
    /// </summary>
    public static bool IsPrinting => isPrinting;

    /// <summary>Waits until the window's last picture is shown and nothing of it is needed any more. To call before <see cref="Print"/>.</summary>
    public void Await()
    {
        if (thread == null) return;
        if (isOpen) GiveAndWait(Errand.Rest); // that picture was never shown
        else shown.Wait();
        isOpen = true;
    }

    /// <summary>Fills the window.</summary>
    public void Print(in Print print)
    {
        next = print;
        isPrinting = thread != null;
        Give(Errand.Print);
    }

    /// <summary>What was last printed.</summary>
    public PixelTexture Read()
    {
        GiveAndWait(Errand.Read);
        return picture!;
    }

    /// <summary>Shows what was printed.</summary>
    /// <returns>False if the window has to do it by itself.</returns>
    public bool Show()
    {
        if (thread == null) return false;
        if (!isOpen) shown.Wait();
        isOpen = false;
        Give(Errand.Show);
        return true;
    }

    public void Dispose()
    {
        Give(Errand.End);
        thread?.Join();
    }

    private void Give(Errand errand)
    {
        if (thread == null)
        {
            Do(errand);
            return;
        }
        Gl.Flush(); // from here on everything is being filled
        lock (errands) errands.Enqueue(errand);
        given.Release();
    }

    private void GiveAndWait(Errand errand)
    {
        Give(errand);
        done.Wait();
    }

    private void Run()
    {
        context!.Enter();
        printer = new(aside: true);
        for (var goesOn = true; goesOn;)
        {
            given.Wait();
            Errand errand;
            lock (errands) errand = errands.Dequeue();
            Do(errand);
            goesOn = errand != Errand.End;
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
                done.Release();
                break;
            case Errand.Rest:
                isPrinting = false;
                done.Release();
                break;
            case Errand.Show:
                context!.Show();
                isPrinting = false;
                shown.Release();
                break;
        }
    }
}
