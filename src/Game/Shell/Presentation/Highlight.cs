namespace Tolerance.Game;

/// <summary>Highlights renderers by turning on their emission. No scene of the game uses it.</summary>
public sealed class Highlight : Component
{
    public List<Renderer> renderers = [];
    public Color color = Color.white;

    public void ToggleHighlight(bool state)
    {
        foreach (Material material in renderers.SelectMany(renderer => renderer.materials))
        {
            if (state) material.EnableKeyword("_EMISSION"); else material.DisableKeyword("_EMISSION");
            if (state) material.SetColor(Material.EmissionColor, color);
        }
    }
}
