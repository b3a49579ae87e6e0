namespace Tolerance.Game;

/// <summary>What the game knows of a manager before it is there. <see cref="Managers"/> has one for each.</summary>
public abstract class ManagerEntry(string address)
{
    /// <summary>The name of its class, at which its template is found.</summary>
    public string Address { get; } = address;
    /// <summary>Stands in the first scene and needs no template.</summary>
    public bool InFirstScene { get; init; }
    /// <summary>Takes long to make, so the next ones are made meanwhile.</summary>
    public bool MadeAside { get; init; }
    /// <summary>Takes long to start, so the next ones start meanwhile.</summary>
    public bool StartsAside { get; init; }
    /// <summary>Without it nobody gets to the menu. Others that fail leave the rest of the game open.</summary>
    public bool Needed { get; init; }

    public abstract bool HasStart { get; }
    public abstract Task Start();
    /// <summary>Whether it covers the menu with a page.</summary>
    public abstract bool IsShown { get; }
    public abstract void Close();
    /// <summary>The manager alone, for one that has no screen.</summary>
    public abstract SceneObject MakePlain();
}

public sealed class ManagerEntry<T>() : ManagerEntry(typeof(T).Name) where T : Singleton<T>, new()
{
    /// <summary>Runs once, when everything in the list before it has started.</summary>
    public Func<T, Task>? Starting { get; init; }
    /// <summary>Whether its page covers the menu, and how to get back from there.</summary>
    public (Func<T, bool> IsShown, Action<T> Close)? MenuPage { get; init; }

    public override bool HasStart => Starting is not null;
    public override Task Start() => Starting!(Singleton<T>.instance);
    public override bool IsShown => MenuPage is { } page && Singleton<T>.Exists && page.IsShown(Singleton<T>.instance);
    public override void Close() => MenuPage?.Close(Singleton<T>.instance);
    public override SceneObject MakePlain() => new SceneObject(Address).AddComponent<T>().sceneObject;
}
