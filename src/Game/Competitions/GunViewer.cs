using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Full-screen view of a player's gun. Dragging rotates it with inertia; a double-click resets it.</summary>
public sealed class GunViewer : Component
{
    private const float SteepestLook = 50, MomentumLasts = 0.6f, DegreesAPixel = 0.4f;
    public Text gunName = null!, ownerName = null!;
    public RectTransform frame = null!;
    public SwipeDetector finger = null!;
    public Button closeButton = null!;
    [NotCloned] private GunStage? stage;
    [NotCloned] private GunOnShow? gun;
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
        finger.ResetAll();
        if (stage.IsAlive()) stage.Clear();
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        this.SetActive(false);
        closed?.Invoke();
    }

    protected override void Update()
    {
        if (!gun.IsAlive()) return;
        if (finger.doubleTapped) momentum = Vector2.Zero;
        if (finger.fingerOnScreen) momentum = finger.dragVector / MathF.Max(Time.deltaTime, 0.001f);
        else momentum *= MathF.Exp(-Time.deltaTime / MomentumLasts);
        Vector3 turn = gun!.place.turn + new Vector3(momentum.Y, -momentum.X, 0) * (DegreesAPixel * Time.deltaTime);
        if (finger.doubleTapped)
            turn = Vector3.Lerp(turn with { Y = MathF.IEEERemainder(turn.Y, 360) }, GunOnShow.Rest, 1 - MathF.Exp(-5 * Time.deltaTime));
        gun.place.turn = turn with { X = Math.Clamp(turn.X, -SteepestLook, SteepestLook) };
    }
}
