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
    /// <summary>The highlighted pairs.</summary>
    public IReadOnlyList<(InputBindingField Row, InputBindingField Other)> Collisions => collisions;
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

    /// <summary>Highlights the rows that share a control.</summary>
    public void CheckCollisions()
    {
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
        // Rows that never clash may share a control, so several may have to swap, and each may meet others where it goes.
        List<(InputBindingField Row, string Old)> moved = [(changed, old)];
        for (int i = 0; i < moved.Count; i++)
        {
            (InputBindingField row, string free) = moved[i];
            foreach (InputBindingField other in InputBindingsStore.InputBindingFields.FindAll(known => IsCollided(row, known)))
            {
                // If the free control is reserved for the other row, it keeps its own and both are highlighted.
                if (collisionSolving == CollisionSolving.Swap && other.ReservedReason(free) is null && !moved.Exists(move => move.Row == other))
                {
                    moved.Add((other, other.binding.effectivePath));
                    other.Bind(free);
                }
                else HighlightCollision(row, other);
            }
        }
        CheckSolvedCollisions();
    }

    private void HighlightCollision(InputBindingField row, InputBindingField other)
    {
        Highlight(row);
        Highlight(other);
        collisions.Add((row, other));
    }
    /// <summary>Highlights only what still clashes.</summary>
    public void CheckSolvedCollisions()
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
