/*
 * Draws a crosshair or marker for a given spread. Initialize must run first: it stores the player
 * state and records the resting layout that later spreads are added to. DrawElements then decides
 * on visibility for each call and passes the spread to OnElementsUI, where a subclass moves or
 * resizes its elements.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

public interface ICrosshairPreset { void DrawElements(float spread); }

/// <summary>The elements of a crosshair or hit marker.</summary>
public abstract class CrosshairPreset : ICrosshairPreset
{
    /// <summary>Hidden while the player is in any of these states.</summary>
    public ControllerState hideState;
    protected IPlayerState? controller { get; private set; }

    public IPlayerState? GetController() => controller;

    public virtual void Initialize(IPlayerState? value) => controller = value;

    public void DrawElements(float spread)
    {
        // Comparing with true lets a missing controller count as shown, so a preset also works
        // without a player.
        bool shown = controller?.HasState(hideState) != true;
        SetVisibility(shown);
        if (shown) OnElementsUI(spread);
    }

    protected abstract void OnElementsUI(float spread);
    public abstract void SetVisibility(bool value);

    public ControllerState GetHideState() => hideState;
    public void SetHideState(ControllerState value) => hideState = value;
}

/// <summary>Four arms that move apart.</summary>
public sealed class GunCrosshairPreset : CrosshairPreset
{
    public RectTransform upElement = null!, downElement = null!, leftElement = null!, rightElement = null!;
    /// <summary>
    /// Resting positions in the order up, down, left, right, which Arm and Direction share. Change
    /// all three together.
    /// </summary>
    private readonly Vector2[] rest = new Vector2[4];

    private RectTransform Arm(int index) => index switch { 0 => upElement, 1 => downElement, 2 => leftElement, _ => rightElement };
    private static Vector2 Direction(int index) => index switch { 0 => Vector2.UnitY, 1 => -Vector2.UnitY, 2 => -Vector2.UnitX, _ => Vector2.UnitX };

    public override void Initialize(IPlayerState? value)
    {
        base.Initialize(value);
        // Taken while the arms are at rest. Running this again after a draw would record the
        // spread positions as the new rest.
        for (int i = 0; i < rest.Length; i++) rest[i] = Arm(i).anchoredPosition;
    }
    /// <summary>
    /// Adds to the resting position, not the current one, so spreads don't pile up: an up arm
    /// resting at (0, 10) is at (0, 40) for a spread of 30 in every frame.
    /// </summary>
    protected override void OnElementsUI(float spread) { for (int i = 0; i < rest.Length; i++) Arm(i).anchoredPosition = rest[i] + Direction(i) * spread; }
    public override void SetVisibility(bool value) { for (int i = 0; i < rest.Length; i++) Arm(i).sceneObject.SetActive(value); }
}

/// <summary>A ring that grows.</summary>
public sealed class ShotgunCrosshairPreset : CrosshairPreset
{
    public RectTransform element = null!;
    private Vector2 rest;

    public override void Initialize(IPlayerState? value)
    {
        base.Initialize(value);
        rest = element.size;
    }
    /// <summary>
    /// The spread is added to both width and height: a 100 by 100 ring becomes 130 by 130 at 30.
    /// </summary>
    protected override void OnElementsUI(float spread) => element.SetSize(rest + new Vector2(spread));
    public override void SetVisibility(bool value) => element.sceneObject.SetActive(value);
}
