/*
 * Borrows the stage and camera of the page that opens it, shows one gun there and gives both back
 * on closing. Open saves the camera's state and hands the camera to an OrbitCamera, which Update
 * advances each frame. CloseInspectGun restores the camera, clears the stage and only then calls
 * the callback, so that the page can put its own guns back.
 */
using System.Numerics;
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
    [NotCloned] private OrbitCamera? orbit;
    [NotCloned] private Action? closed;
    /// <summary>
    /// The stage's camera is shared, so its pose and lens settings are kept here from Open until
    /// closing.
    /// </summary>
    private (Vector3 Position, Quaternion Rotation, float Focus, float Aperture) cameraBefore;

    protected override void Start() => closeButton.OnClick(AudioManager.instance.PlayButtonBack, CloseInspectGun);

    /// <param name="closed">Restores the page that the viewer replaced.</param>
    public void Open(GunStage stage, GunBuild build, string owner, Action closed)
    {
        (this.stage, this.closed) = (stage, closed);
        this.SetActive(true);
        UIManager.instance.TogglePlayerCashGoldCanvas(false);
        SetInspectGun(stage, build);
        (gunName.text, ownerName.text) = (Guns.GunManager.instance.GetGunData(build.Gun)!.displayName, owner);
    }

    /// <summary>Puts the gun in the frame. It stays there, and the camera moves.</summary>
    private void SetInspectGun(GunStage stage, GunBuild build)
    {
        stage.Clear();
        StagedGun gun = stage.Show(build, frame);
        // Framing is switched off so that it no longer places the gun, whose rotation is then set
        // by hand. Its distance is still used below as the orbit's starting distance.
        gun.framing.enabled = false;
        gun.transform.rotation = Quaternion.Identity;
        Camera camera = stage.camera;
        cameraBefore = (camera.transform.localPosition, camera.transform.localRotation, camera.focusDistance, camera.aperture);
        orbit = new(camera, swipeDetector) { center = gun.transform.position, simCamDistance = gun.framing.distance, simCamRotLimitY = PitchLimits };
    }

    public void CloseInspectGun()
    {
        // A second call would run the page's callback again.
        if (!sceneObject.activeSelf) return;
        // The stage can be destroyed before the viewer closes; the camera is then gone too, but
        // the page must still come back.
        if (stage.IsAlive())
        {
            ResetInspectCamera(stage.camera);
            stage.Clear();
        }
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        this.SetActive(false);
        closed?.Invoke();
    }

    private void ResetInspectCamera(Camera camera)
    {
        swipeDetector.ResetAll();
        // Without this, the next Update would move the camera away from the restored pose.
        orbit = null;
        camera.transform.SetLocalPose(cameraBefore.Position, cameraBefore.Rotation);
        (camera.focusDistance, camera.aperture) = (cameraBefore.Focus, cameraBefore.Aperture);
    }

    protected override void Update() => orbit?.Advance(held: false);
}
