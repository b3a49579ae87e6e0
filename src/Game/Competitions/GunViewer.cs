using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Full-screen view of a player's gun. Dragging rotates it with inertia; a double-click resets it.</summary>
public sealed class GunViewer : Component
{
    private const float MaxPitch = 50, MomentumDecaySeconds = 0.6f, DegreesPerPixel = 0.4f;
    public Text gunName = null!, ownerName = null!;
    public RectTransform frame = null!;
    public SwipeDetector swipeDetector = null!;
    public Button closeButton = null!;
    [NotCloned] private GunStage? stage;
    [NotCloned] private StagedGun? gun;
    [NotCloned] private Action? closed;
    private Vector2 momentum;

    protected override void Start() => closeButton.OnClick(AudioManager.instance.PlayButtonBack, CloseInspectGun);

    /// <param name="closed">Restores the page that the viewer replaced.</param>
    public void Open(GunStage stage, GunBuild build, string owner, Action closed)
    {
        (this.stage, this.closed, momentum) = (stage, closed, Vector2.Zero);
        this.SetActive(true);
        UIManager.instance.TogglePlayerCashGoldCanvas(false);
        stage.Clear();
        gun = stage.Show(build, frame);
        (gunName.text, ownerName.text) = (Guns.GunManager.instance.GetGunData(build.Gun)!.displayName, owner);
    }

    public void CloseInspectGun()
    {
        if (!sceneObject.activeSelf) return;
        swipeDetector.ResetAll();
        if (stage.IsAlive()) stage.Clear();
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        this.SetActive(false);
        closed?.Invoke();
    }

    protected override void Update()
    {
        if (!gun.IsAlive()) return;
        if (swipeDetector.doubleTapped) momentum = Vector2.Zero;
        if (swipeDetector.fingerOnScreen) momentum = swipeDetector.dragVector / MathF.Max(Time.deltaTime, 0.001f);
        else momentum *= MathF.Exp(-Time.deltaTime / MomentumDecaySeconds);
        Vector3 angles = gun!.framing.eulerAngles + new Vector3(momentum.Y, -momentum.X, 0) * (DegreesPerPixel * Time.deltaTime);
        if (swipeDetector.doubleTapped)
            angles = Vector3.Lerp(angles with { Y = MathF.IEEERemainder(angles.Y, 360) }, StagedGun.RestAngles, 1 - MathF.Exp(-5 * Time.deltaTime));
        gun.framing.eulerAngles = angles with { X = Math.Clamp(angles.X, -MaxPitch, MaxPitch) };
    }
}
