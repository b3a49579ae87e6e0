namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>How to resolve two rows of the controls page having the same control.</summary>
public enum CollisionSolving
{
    /// <summary>Both are highlighted until the player changes one.</summary>
    Highlight,
    /// <summary>The other row gets the changed row's previous control.</summary>
    Swap,
}

/// <summary>Detects duplicate bindings on the controls page.</summary>
public sealed class ControlButtonsCollisionsHandler : Component
{
    public CollisionSolving collisionSolving;
    public Color defaultColor = Color.white, highlightColor = Color.Hex("#FF6B5E");
    /// <summary>Rows may share a control if their interactions differ, such as hold and press.</summary>
    public bool compareInteractions = true;
    /// <summary>Pairs of actions that are never used in the same context.</summary>
    public (string a, string b)[] ignoreActions = [];

    public event Action? OnAllControlsLoaded;

    protected override void Awake() => OnAllControlsLoaded += CheckCollisions;

    // Wait a frame, until every row has loaded its binding.
    protected override void Start() => StartRoutine(CheckNextFrame());
    private IEnumerator CheckNextFrame() { yield return null; OnAllControlsLoaded?.Invoke(); }

    /// <summary>Highlights every row that shares its control with another.</summary>
    public void CheckCollisions()
    {
        foreach (InputBindingField field in InputBindingsStore.InputBindingFields)
            field.inputField.color = FindCollision(field) is null ? defaultColor : highlightColor;
    }

    /// <param name="old">The changed row's previous control path.</param>
    public void CheckRebindCollisions(InputBindingField changed, string old)
    {
        // If the old control is reserved for the other row, it keeps its own and both are highlighted.
        if (collisionSolving == CollisionSolving.Swap && FindCollision(changed) is { } other && other.ReservedReason(old) is null) other.Bind(old);
        CheckCollisions();
    }

    public InputBindingField? FindCollision(InputBindingField field) => InputBindingsStore.InputBindingFields.Find(other => IsCollided(field, other));

    public bool IsCollided(InputBindingField one, InputBindingField other)
    {
        if (one == other || !string.Equals(one.binding.effectivePath, other.binding.effectivePath, StringComparison.OrdinalIgnoreCase)) return false;
        string a = one.action.name, b = other.action.name;
        return !Array.Exists(ignoreActions, pair => pair == (a, b) || pair == (b, a))
            && !(compareInteractions && one.action.interactions != other.action.interactions);
    }
}
