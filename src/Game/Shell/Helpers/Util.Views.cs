using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Animator, projection, visibility and light layer helpers.</summary>
public static partial class Util
{
    private const int AllLightLayers = 0xFF;

    /// <summary>Resets all trigger and bool parameters.</summary>
    public static void ResetAnimAllVars(Animator animator)
    {
        foreach (AnimatorParameterInfo parameter in animator.parameters)
            if (parameter.kind is ParameterKind.Trigger or ParameterKind.Bool) animator.SetBool(parameter.name, false);
    }

    /// <summary>Projects a world position into an element's local space.</summary>
    public static Vector2 ConvertScreenSpaceToAnchoredPosition(RectTransform _target, Vector3 _worldPos, Camera _viewingCam) =>
        _target.ScreenToLocal(_viewingCam.WorldToScreen(_worldPos).AsVector2());

    // The game doesn't call these: it uses Camera, Renderer and Animator directly.

    /// <summary>Converts a world position to an offset from the canvas centre.</summary>
    public static Vector3 WorldToCanvasPosition(Canvas canvas, Vector3 point, Camera? camera = null) =>
        (camera ?? Camera.main) is { } view ? ViewportToCanvasPosition(canvas, view.WorldToViewport(point)) : default;

    /// <param name="camera">Null if the corners are already in screen space.</param>
    public static int CountCornersVisibleFrom(this RectTransform rect, Camera? camera = null)
    {
        rect.GetWorldCorners(corners);
        return corners.Count(corner => (camera?.WorldToScreen(corner) ?? corner) is { X: >= 0, Y: >= 0 } point && point.X < Screen.width
            && point.Y < Screen.height);
    }
    public static bool IsFullyVisibleFrom(this RectTransform rect, Camera? camera = null) =>
        rect.sceneObject.activeInHierarchy && rect.CountCornersVisibleFrom(camera) == 4;
    public static bool IsVisibleFrom(this RectTransform rect, Camera? camera = null) =>
        rect.sceneObject.activeInHierarchy && rect.CountCornersVisibleFrom(camera) > 0;

    /// <summary>Sets the light layers of a renderer and its descendants. Recursion stops at a child without a renderer.</summary>
    public static void SetLightLayerRecursively(Renderer? renderer, uint mask)
    {
        if (renderer is null) return;
        renderer.lightLayers = mask;
        foreach (Transform child in renderer.transform.Children) SetLightLayerRecursively(child.GetComponent<Renderer>(), mask);
    }

    /// <summary>Clears the mask's eight light layer bits and sets the target's.</summary>
    public static int CalculateBitmask(int _targetLayer, int _currentBitmask) =>
        (_currentBitmask & ~AllLightLayers) | (BitOperations.IsPow2(_targetLayer) ? _targetLayer & AllLightLayers : 0);

    public static AnimationClip? FindAnimation(Animator animator, string name) => animator.controller?.animationClips.FirstOrDefault(clip => clip.name == name);
}
