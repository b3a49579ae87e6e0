/*
 * Drives the grabbing system and a camera outside the player's own hierarchy with simulated keys
 * and frames. The first test leads crates through being taken, carried, thrown, destroyed in the
 * hands and pulled away, and collects the callbacks in one list whose order is checked at the end.
 * The second wraps an FPCameraControl in CameraOwner, which passes on the component's lifecycle
 * calls, and watches a sniper scope follow the zoom key.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Framework.Tests;

public class GrabbingTests
{
    private static GrabJoint Crate(Vector3 at)
    {
        SceneObject crate = FiringRange.Plate(at, new(0.3f), "Crate");
        crate.AddComponent<Rigidbody>();
        return crate.AddComponent<GrabJoint>();
    }

    [Fact]
    public void A_crate_is_taken_carried_thrown_and_never_lost_in_the_hands()
    {
        using var rig = new PlayerRig();
        var hands = rig.Player.sceneObject.AddComponent<GrabbingSystem>();
        (hands.playerCamera, hands.attachBody) = (rig.View.hinge, rig.View.hinge);
        var told = new List<string>();
        hands.OnGrabCallback += taken => told.Add("took " + taken.name);
        hands.OnDropCallback += () => told.Add("dropped");
        // Drop is called while the throw is still being reported. The expected list has no
        // "dropped" after "threw", so the crate must already count as released at this point.
        hands.OnThrowCallback += () => { told.Add("threw"); hands.Drop(); }; // as re-equipping the weapon does

        GrabJoint crate = Crate(new(0, 1.65f, 1));
        // Without gravity the crate waits at eye height, 1.65, in front of the hinge until the
        // grab key is pressed.
        crate.GetRigidbody()!.useGravity = false;
        rig.Hold(KeyCode.G, 1);
        // The anchor is a point in the hinge's local space, so it is converted to world space
        // before the distance is taken.
        Assert.InRange(Vector3.Distance(crate.transform.position, rig.View.hinge.TransformPoint(crate.anchor)), 0, 0.1f);
        rig.Hold(KeyCode.W, 0.5f);
        Assert.True(hands.IsGrabbing());
        // Gives the crate time to settle after the walk, so the distance measured next comes from
        // the throw and not from being carried.
        rig.Game.Advance(0.5f);
        float from = crate.transform.position.Z;
        rig.Hold(KeyCode.X, 0.2f);
        Assert.True(crate.transform.position.Z > from + 2);

        crate = Crate(rig.View.hinge.TransformPoint(new(0, 0, 1)));
        hands.Grab(crate);
        // Destroying a held crate must still report "dropped" and leave the hands free for the
        // next Grab.
        SceneObject.Destroy(crate.sceneObject);
        rig.Game.Advance(0.1f);
        crate = Crate(rig.View.hinge.TransformPoint(new(0, 0, 1)));
        hands.Grab(crate);
        crate.transform.position += new Vector3(0, 0, 5); // beyond the break distance
        rig.Game.Advance(0.1f);
        Assert.False(hands.IsGrabbing());
        Assert.Equal(["took Crate", "threw", "took Crate", "dropped", "took Crate", "dropped"], told);
    }

    /// <summary>
    /// FPCameraControl gets its start, enable, disable and update calls only through this owner, so
    /// leaving one out would stop that part of the camera.
    /// </summary>
    private sealed class CameraOwner : Component, IControllerCamera
    {
        public FPCameraControl view = new();
        public CameraControl GetCameraControl() => view;
        protected override void Awake() => view.Initialize(this);
        protected override void OnEnable() => view.OnEnable_Internal();
        protected override void OnDisable() => view.OnDisable_Internal();
        protected override void Update() => view.Internal_Update();
    }

    [Fact]
    public void A_self_contained_camera_looks_zooms_and_drives_its_scope()
    {
        using var rig = new PlayerRig();
        // The rig's player is switched off so that its own camera does not answer the same keys;
        // only the game loop and the input are used.
        rig.Player.sceneObject.SetActive(false);
        var body = new SceneObject("Walker");
        // Kept inactive during the wiring, so Awake hands over a view whose hinge and camera are
        // already set.
        body.SetActive(false);
        var walker = body.AddComponent<CameraOwner>();
        var hinge = new SceneObject("Hinge", body.transform);
        (walker.view.hinge, walker.view.camera) = (hinge.transform, hinge.AddComponent<Camera>());
        var scope = hinge.AddComponent<WeaponSniperSightHandler>();
        scope.sightCamera = new SceneObject("Sight Camera", hinge.transform).AddComponent<Camera>();
        (scope.renderTextureObj, scope.sightTextureObj) = (new("Lens", hinge.transform), new("Cross", hinge.transform));
        foreach (SceneObject seen in new[] { scope.renderTextureObj, scope.sightTextureObj })
            seen.AddComponent<MeshRenderer>().sharedMaterial = new Material(Shader.lit, "lens");
        body.SetActive(true);
        walker.view.camera.fieldOfView = 85;
        rig.Hold(KeyCode.L, 0.5f);
        // Yaw is applied to the body while pitch, checked below, is applied to the hinge. The
        // tolerance of 8 degrees leaves room for smoothing and the extra frame in Hold.
        Assert.Equal(87, body.transform.localEulerAngles.Y, 8f);
        rig.Hold(KeyCode.I, 1);
        // A forward Y above 0.99 means a pitch within about 8 degrees of straight up, so holding
        // the key for a full second must neither stop short nor tip the view over.
        Assert.True(hinge.transform.forward.Y > 0.99f);
        rig.Keys.KeyDown(KeyCode.Z);
        rig.Game.Advance(0.4f);
        Assert.Equal((75f, true), (walker.view.camera.fieldOfView, scope.sightCamera.sceneObject.activeSelf));
        rig.Keys.KeyUp(KeyCode.Z);
        rig.Game.Advance(0.4f);
        Assert.Equal((85f, false), (walker.view.camera.fieldOfView, scope.sightCamera.sceneObject.activeSelf));
    }
}
