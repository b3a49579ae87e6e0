using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>
/// Takes whatever page is open out of sight, with the cameras and the daylight of its room, and gives all of it back as it was.
/// </summary>
public sealed class PageCurtain
{
    private readonly List<Component> hidden = [];

    /// <param name="highestOrder">Canvases above it stay: popups, balances, notices.</param>
    /// <param name="own">What belongs to the page in front.</param>
    public PageCurtain(int highestOrder, params Transform[] own)
    {
        Hide<Canvas>(canvas => canvas.sortingOrder <= highestOrder);
        Hide<Camera>(static camera => camera.targetTexture is null);
        // Pictures for lists are taken in light of their own, which goes on.
        Hide<EnvironmentLight>(static studio => LightsRooms(studio.lightLayers));
        Hide<Light>(static light => light.type == LightType.Sun && LightsRooms(light.lightLayers));

        void Hide<T>(Func<T, bool> covers) where T : Component
        {
            foreach (T part in SceneObject.FindAll<T>())
                if (part.enabled && covers(part) && !Array.Exists(own, part.transform.IsChildOf)) { part.enabled = false; hidden.Add(part); }
        }
    }

    private static bool LightsRooms(uint layers) => (layers & 1) != 0;

    public void Lift()
    {
        foreach (Component part in hidden) if (part.IsAlive()) part.enabled = true;
        hidden.Clear();
    }
}
