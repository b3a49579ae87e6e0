using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Full-screen view of a player's gun. Dragging moves the camera around it, with inertia; a double-click brings it back to the side view.</summary>
public sealed class GunViewer : Component
{
    private static readonly Vector2 PitchLimits = new(-50, 50);
    public Text gunName = null!, ownerName = null!;
    public RectTransform frame = null!;
    public SwipeDetector swipeDetector = null!;
    public Button closeButton = null!;
    [NotCloned] private GunStage? stage;
    [NotCloned] private SimulatorOrbitCamera? orbit;
    [NotCloned] private Action? closed;
    private (Vector3 Position, Quaternion Rotation, float Focus, float Aperture) cameraBefore;

    protected override void Start() => closeButton.OnClick(AudioManager.instance.PlayButtonBack, CloseInspectGun);

    /// <param name="closed">Restores the page that the viewer replaced.</param>
    public void Open(GunStage stage, GunBuild build, string owner, Action closed)
    {
        (this.stage, this.closed) = (stage, closed);
        this.SetActive(true);
        UIManager.instance.TogglePlayerCashGoldCanvas(false);
        stage.Clear();
        StagedGun gun = stage.Show(build, frame);
        gun.framing.enabled = false; // it stays in its place, and the camera moves
        gun.transform.rotation = Quaternion.Identity;
        Camera camera = stage.camera;
        cameraBefore = (camera.transform.localPosition, camera.transform.localRotation, camera.focusDistance, camera.aperture);
        orbit = new(camera, swipeDetector) { center = gun.transform.position, simCamDistance = gun.framing.distance, simCamRotLimitY = PitchLimits };
        (gunName.text, ownerName.text) = (Guns.GunManager.instance.GetGunData(build.Gun)!.displayName, owner);
    }

    public void CloseInspectGun()
    {
        if (!sceneObject.activeSelf) return;
        swipeDetector.ResetAll();
        orbit = null;
        if (stage.IsAlive())
        {
            stage.Clear();
            stage.camera.transform.SetLocalPose(cameraBefore.Position, cameraBefore.Rotation);
            (stage.camera.focusDistance, stage.camera.aperture) = (cameraBefore.Focus, cameraBefore.Aperture);
        }
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        this.SetActive(false);
        closed?.Invoke();
    }

    protected override void Update() => orbit?.Advance(held: false);
}
