namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>What happens when two lines of the controls page want the same control.</summary>
public enum CollisionSolving
{
    /// <summary>Both are marked until the player has sorted it out.</summary>
    Highlight,
    /// <summary>The other line takes the control that the changed one had before.</summary>
    Swap,
}

/// <summary>Watches all lines of the controls page for controls that are used twice.</summary>
public sealed class ControlButtonsCollisionsHandler : Component
{
    public CollisionSolving collisionSolving;
    public Color defaultColor = Color.white, highlightColor = Color.Hex("#FF6B5E");
    /// <summary>Lines may share a control if one of them is for a hold and the other for a press.</summary>
    public bool compareInteractions = true;
    /// <summary>Actions that never happen at the same place.</summary>
    public (string a, string b)[] ignoreActions = [];

    public event Action? OnAllControlsLoaded;

    protected override void Awake() => OnAllControlsLoaded += CheckCollisions;

    // Every line has loaded its control by then.
    protected override void Start() => StartRoutine(CheckNextFrame());
    private IEnumerator CheckNextFrame() { yield return null; OnAllControlsLoaded?.Invoke(); }

    /// <summary>Marks every line that shares its control with another.</summary>
    public void CheckCollisions()
    {
        foreach (InputBindingField field in InputBindingsStore.InputBindingFields)
            field.inputField.color = FindCollision(field) is null ? defaultColor : highlightColor;
    }

    /// <param name="old">The path that the changed line had before.</param>
    public void CheckRebindCollisions(InputBindingField changed, string old)
    {
        // A row that may not have the old control keeps its own, and both are marked.
        if (collisionSolving == CollisionSolving.Swap && FindCollision(changed) is { } other && other.RefusalOf(old) is null) other.Bind(old);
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
