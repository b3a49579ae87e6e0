namespace Tolerance.Engine;

/// <summary>
/// A node of the scene graph: a name, a transform and components. One created while a template or scene is being built stays inactive until the build is
/// finished.
/// </summary>
public sealed class SceneObject
{
    private readonly List<Component> components = [];
    private bool activeSelf_ = true;
    private bool survives;
    private bool isRoot;

    public string name;
    public string tag = "";
    public int layer;
    public Transform transform { get; private set; }
    public bool activeSelf => activeSelf_;
    /// <summary>Whether it and all its ancestors are active.</summary>
    public bool activeInHierarchy { get; private set; }
    internal bool Destroyed { get; private set; }
    public IReadOnlyList<Component> Components => components;

    private SceneObject(string name)
    {
        this.name = name;
        transform = new Transform { sceneObject = this };
        components.Add(transform);
    }

    /// <summary>Creates an object outside the scene, so that its children stay inactive.</summary>
    internal static SceneObject CreateDetached(string name) => new(name);

    public SceneObject(string name = "Object", Transform? parent = null) : this(name)
    {
        parent ??= World.BuildingRoot;
        if (parent is null) AddToRoots();
        else
        {
            transform.SetParent(parent, keepWorldPose: false);
            layer = parent == World.BuildingRoot ? 0 : parent.sceneObject.layer;
        }
        RefreshActive();
    }

    public void SetActive(bool active)
    {
        if (activeSelf_ == active) return;
        activeSelf_ = active;
        RefreshActive();
    }

    /// <summary>Keeps this object's whole hierarchy when another scene is loaded.</summary>
    public void KeepAcrossScenes()
    {
        Transform root = transform;
        while (root.parent is { } parent && parent != Scenes.ActivationRoot) root = parent;
        root.sceneObject.survives = true;
    }
    internal bool SurvivesSceneLoads => survives;

    public T AddComponent<T>() where T : Component, new() => (T)Add(new T());
    public Component AddComponent(Type type) => Add((Component)Activator.CreateInstance(type)!);

    internal Component Add(Component component, bool wake = true)
    {
        component.sceneObject = this;
        if (component is Transform replacement)
        {
            replacement.Replace(transform);
            transform.Destroyed = true;
            components[components.IndexOf(transform)] = replacement;
            transform = replacement;
        }
        else components.Add(component);
        if (wake && activeInHierarchy) { component.RunAwake(); component.RefreshRunning(); }
        return component;
    }

    public T? GetComponent<T>() where T : class
    {
        foreach (Component component in components) if (component is T found && !component.Destroyed) return found;
        return null;
    }
    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public void GetComponents<T>(List<T> into) where T : class
    {
        foreach (Component component in components) if (component is T found && !component.Destroyed) into.Add(found);
    }

    /// <summary>Searches this object, then its descendants, depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !activeInHierarchy) return null;
        if (GetComponent<T>() is { } own) return own;
        foreach (Transform child in transform.Children)
            if (child.sceneObject.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        for (Transform? t = transform; t is not null; t = t.parent)
            if ((includeInactive || t.sceneObject.activeInHierarchy) && t.sceneObject.GetComponent<T>() is { } found) return found;
        return null;
    }

    public void GetComponentsInChildren<T>(List<T> into, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !activeInHierarchy) return;
        GetComponents(into);
        foreach (Transform child in transform.Children) child.sceneObject.GetComponentsInChildren(into, includeInactive);
    }
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    public void SetLayerRecursively(int newLayer)
    {
        layer = newLayer;
        foreach (Transform child in transform.Children) child.sceneObject.SetLayerRecursively(newLayer);
    }

    /// <summary>
    /// A deep copy: components with their data, and references inside the tree pointing at the copy's own nodes. Assets are shared.
    /// </summary>
    public static SceneObject Instantiate(SceneObject template, Transform? parent = null, bool keepWorldPose = false) =>
        Cloning.Clone(template, parent, keepWorldPose);
    public static T Instantiate<T>(T template, Transform? parent = null) where T : Component
    {
        int index = template.sceneObject.components.IndexOf(template);
        return (T)Instantiate(template.sceneObject, parent).components[index];
    }

    /// <summary>Destroys an object and its descendants. IsAlive is false at once; it leaves the hierarchy before the frame is drawn.</summary>
    public static void Destroy(SceneObject? target)
    {
        if (!target.IsAlive()) return;
        target.MarkDestroyed();
        World.DestroyLater(target);
    }
    public static void Destroy(Component? component)
    {
        if (!component.IsAlive()) return;
        if (component is Transform) { Destroy(component.sceneObject); return; }
        component.Destroyed = true;
        World.DestroyLater(component);
    }

    private void MarkDestroyed()
    {
        Destroyed = true;
        foreach (Component component in components) component.Destroyed = true;
        foreach (Transform child in transform.Children) child.sceneObject.MarkDestroyed();
    }

    /// <summary>Performs the deferred destruction, children first, then detaches the object.</summary>
    internal void Remove()
    {
        for (int i = transform.childCount - 1; i >= 0; i--) transform.GetChild(i).sceneObject.Remove();
        Destroyed = true;
        activeInHierarchy = false;
        for (int i = components.Count - 1; i >= 0; i--) { components[i].Destroyed = true; components[i].RunDestroy(); }
        if (transform.parent is null) RemoveFromRoots(); else transform.Detach();
    }
    internal void Remove(Component component) { component.RunDestroy(); components.Remove(component); }

    internal void AddToRoots() { isRoot = true; World.Roots.Add(this); }
    internal void RemoveFromRoots() { if (isRoot) World.Roots.Remove(this); isRoot = false; }
    internal int RootIndex => World.Roots.IndexOf(this);

    /// <summary>Propagates the active state down the hierarchy: every Awake first, then every OnEnable.</summary>
    internal void RefreshActive()
    {
        // A template has no parent but is no scene root either, so it stays inactive whatever its own flag.
        bool active = !Destroyed && activeSelf_ && (transform.parent?.sceneObject.activeInHierarchy ?? isRoot);
        if (active == activeInHierarchy) return;
        SetActiveInHierarchy(active);
        if (active) WakeTree();
        RefreshRunningTree();
    }

    private void SetActiveInHierarchy(bool active)
    {
        activeInHierarchy = active;
        foreach (Transform child in transform.Children)
            if (child.sceneObject.activeSelf_) child.sceneObject.SetActiveInHierarchy(active);
    }

    private void WakeTree()
    {
        if (!activeInHierarchy) return;
        for (int i = 0; i < components.Count; i++) components[i].RunAwake();
        for (int i = 0; i < transform.childCount; i++) transform.GetChild(i).sceneObject.WakeTree();
    }

    private void RefreshRunningTree()
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (!activeInHierarchy) components[i].StopAllRoutines();
            components[i].RefreshRunning();
        }
        for (int i = 0; i < transform.childCount; i++) transform.GetChild(i).sceneObject.RefreshRunningTree();
    }

    public override string ToString() => name;

    /// <summary>The first active object of that name in the game.</summary>
    public static SceneObject? Find(string name) => First(o => o.name == name);
    public static SceneObject? FindWithTag(string tag) => First(o => o.tag == tag);
    /// <summary>Every component of a type on the game's active objects.</summary>
    public static List<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (SceneObject root in World.Roots) root.GetComponentsInChildren(found);
        return found;
    }

    private static SceneObject? First(Func<SceneObject, bool> predicate)
    {
        foreach (SceneObject root in World.Roots) if (Search(root) is { } found) return found;
        return null;
        SceneObject? Search(SceneObject o)
        {
            if (!o.activeInHierarchy) return null;
            if (predicate(o)) return o;
            foreach (Transform child in o.transform.Children) if (Search(child.sceneObject) is { } found) return found;
            return null;
        }
    }
}

public static class LifetimeExtensions
{
    /// <summary>Neither null nor destroyed. A destroyed object is still a reference, which "is null" does not notice.</summary>
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this SceneObject? target) => target is { Destroyed: false };
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this Component? target) => target is { Destroyed: false };
}
