using System.Diagnostics.CodeAnalysis;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>How to resolve two rows of the controls page having the same control.</summary>
public enum CollisionSolving
{
    /// <summary>Both are highlighted until the player changes one.</summary>
    Highlight,
    /// <summary>The other row gets the changed row's previous control.</summary>
    Swap,
}

/// <summary>Detects duplicate bindings on the controls page. It must exist before the page's rows.</summary>
public sealed class ControlButtonsCollisionsHandler : CoreModules.Pattern.Singleton<ControlButtonsCollisionsHandler>
{
    public CollisionSolving collisionSolving;
    public Color defaultColor = Color.white, highlightColor = Color.Hex("#FF6B5E");
    /// <summary>Rows may share a control if their interactions differ, such as hold and press.</summary>
    public bool compareInteractions = true;
    /// <summary>Pairs of actions that are never used in the same context.</summary>
    public (string a, string b)[] ignoreActions = [];
    private readonly List<(InputBindingField Row, InputBindingField Other)> collisions = [];
    private int loadedProcessorCount;

    public event Action? OnAllControlsLoaded;

    protected override void Awake()
    {
        base.Awake();
        InputBindingsStore.InputBindingFields.Clear();
        OnAllControlsLoaded += CheckCollisions;
    }

    protected override void Start() => StartRoutine(WaitForControls());
    private IEnumerator WaitForControls()
    {
        int processorCount = SceneObject.FindAll<ControlButtonsSettingsProcessor>().Count;
        while (loadedProcessorCount < processorCount) yield return null;
        OnAllControlsLoaded?.Invoke();
    }
    internal void CountLoaded() => loadedProcessorCount++;

    /// <summary>Highlights the rows that share a control, unless a clash is resolved by swapping.</summary>
    public void CheckCollisions()
    {
        if (collisionSolving != CollisionSolving.Highlight) return;
        List<InputBindingField> rows = [.. InputBindingsStore.InputBindingFields];
        while (rows.Count > 0)
        {
            InputBindingField row = rows[0];
            if (FindCollision(row, out InputBindingField? other))
            {
                HighlightCollision(row, other);
                rows.Remove(other);
            }
            rows.Remove(row);
        }
    }

    /// <param name="old">The changed row's previous control path.</param>
    public void CheckRebindCollisions(InputBindingField changed, string old)
    {
        if (FindCollision(changed, out InputBindingField? other))
        {
            // If the old control is reserved for the other row, it keeps its own and both are highlighted.
            if (collisionSolving == CollisionSolving.Swap && other.ReservedReason(old) is null) other.Bind(old);
            else HighlightCollision(changed, other);
        }
        CheckSolvedCollisions();
    }

    private void HighlightCollision(InputBindingField row, InputBindingField other)
    {
        Highlight(row);
        Highlight(other);
        collisions.Add((row, other));
    }
    private void CheckSolvedCollisions()
    {
        foreach ((InputBindingField row, InputBindingField other) in collisions)
        {
            RemoveHighlight(row);
            RemoveHighlight(other);
        }
        collisions.RemoveAll(pair => !IsCollided(pair.Row, pair.Other));
        // A row may clash with two others, of which one was changed.
        foreach ((InputBindingField row, InputBindingField other) in collisions)
        {
            Highlight(row);
            Highlight(other);
        }
    }
    private void Highlight(InputBindingField row) => row.inputField.color = highlightColor;
    private void RemoveHighlight(InputBindingField row) => row.inputField.color = defaultColor;

    public bool FindCollision(InputBindingField field, [NotNullWhen(true)] out InputBindingField? other) =>
        (other = InputBindingsStore.InputBindingFields.Find(known => IsCollided(field, known))) is not null;

    public bool IsCollided(InputBindingField one, InputBindingField other)
    {
        if (one == other || !string.Equals(one.binding.effectivePath, other.binding.effectivePath, StringComparison.OrdinalIgnoreCase)) return false;
        string a = one.action.name, b = other.action.name;
        return !Array.Exists(ignoreActions, pair => pair == (a, b) || pair == (b, a))
            && !(compareInteractions && one.action.interactions != other.action.interactions);
    }
}
