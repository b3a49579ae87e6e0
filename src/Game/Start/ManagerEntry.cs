namespace Tolerance.Game;

/// <summary>Describes how a manager is created, started and closed. <see cref="Managers"/> has one entry per manager.</summary>
public abstract class ManagerEntry(string address)
{
    /// <summary>The manager's class name, which is also its template's address.</summary>
    public string Address { get; } = address;
    /// <summary>Exists in the first scene and needs no template.</summary>
    public bool InFirstScene { get; init; }
    /// <summary>Slow to create, so the next managers don't wait for it.</summary>
    public bool CreateInBackground { get; init; }
    /// <summary>Slow to start, so the next managers don't wait for it.</summary>
    public bool StartInBackground { get; init; }
    /// <summary>The menu can't open without it. If any other manager fails to start, the rest of the game stays playable.</summary>
    public bool Required { get; init; }

    public abstract Task Start();
    /// <summary>Whether its page currently covers the menu.</summary>
    public abstract bool IsShown { get; }
    public abstract void Close();
    /// <summary>Creates the bare manager, for those without a screen.</summary>
    public abstract SceneObject CreateBare();
}

public sealed class ManagerEntry<T>() : ManagerEntry(typeof(T).Name) where T : Singleton<T>, new()
{
    /// <summary>Runs once, after the entries before it have started.</summary>
    public Func<T, Task>? OnStart { get; init; }
    /// <summary>How to tell whether its page covers the menu, and how to close it.</summary>
    public (Func<T, bool> IsShown, Action<T> Close)? MenuPage { get; init; }

    public override Task Start() => OnStart!(Singleton<T>.instance);
    public override bool IsShown => MenuPage is { } page && Singleton<T>.Exists && page.IsShown(Singleton<T>.instance);
    public override void Close() => MenuPage?.Close(Singleton<T>.instance);
    public override SceneObject CreateBare() => new SceneObject(Address).AddComponent<T>().sceneObject;
}
