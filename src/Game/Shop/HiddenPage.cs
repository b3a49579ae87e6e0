using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Temporarily disables the current page's canvases, cameras, sun and ambient light, so that a full-screen overlay can replace it.</summary>
public sealed class HiddenPage
{
    private readonly List<Component> hidden = [];

    /// <param name="highestOrder">Canvases sorted above this stay visible: popups, balances, toasts.</param>
    /// <param name="own">The overlay's own hierarchies, which are left enabled.</param>
    public HiddenPage(int highestOrder, params Transform[] own)
    {
        Hide<Canvas>(canvas => canvas.sortingOrder <= highestOrder);
        Hide<Camera>(static camera => camera.targetTexture is null);
        // Thumbnail lights are on other layers and stay on.
        Hide<EnvironmentLight>(static studio => IncludesDefaultLayer(studio.lightLayers));
        Hide<Light>(static light => light.type == LightType.Sun && IncludesDefaultLayer(light.lightLayers));

        void Hide<T>(Func<T, bool> covers) where T : Component
        {
            foreach (T part in SceneObject.FindAll<T>())
                if (part.enabled && covers(part) && !Array.Exists(own, part.transform.IsChildOf)) { part.enabled = false; hidden.Add(part); }
        }
    }

    private static bool IncludesDefaultLayer(uint layers) => (layers & 1) != 0;

    public void Restore()
    {
        foreach (Component part in hidden) if (part.IsAlive()) part.enabled = true;
        hidden.Clear();
    }
}
