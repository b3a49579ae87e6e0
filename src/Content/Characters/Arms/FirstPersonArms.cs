using System.Collections.Concurrent;
using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Characters.Arms;

/// <summary>
/// The view model: the player's arms holding a gun, parented to the camera. The clips of <see cref="ArmClips"/> move the gun and drive the left hand's IK
/// weights; the arms follow by IK.
/// </summary>
public sealed class FirstPersonArms : Component, IGunHands
{
    private static readonly ConcurrentDictionary<string, Lazy<Mesh>> Meshes = [];
    /// <summary>The pivot of the gun's sway: the shooting hand.</summary>
    private static readonly Vector3 Pivot = new(0.11f, -0.17f, 0.34f);
    /// <summary>Off-screen pole targets of the right forearm and upper arm.</summary>
    private static readonly Vector3 Elbow = new(0.38f, -0.50f, 0.14f), Shoulder = new(0.24f, -0.42f, -0.20f);
    /// <summary>In radians.</summary>
    private const float MaxWristBend = 0.70f;
    /// <summary>A weak fill light reaches the arms alone, and keeps them readable in deep shade.</summary>
    private const uint FillLightLayer = 1u << 20;

    private readonly Transform[] bones = new Transform[ArmsMesh.Bones * 2];
    private Transform carry = null!, act = null!, cameraSpace = null!, loadingHinge = null!;
    private SkinnedMeshRenderer sleeves = null!;
    private WallAvoidance clearance = null!;
    private GunGrips? holds;
    private float aim;
    /// <summary>How closely the sights stay locked to the camera. A scope needs nearly 1, or its image blacks out.</summary>
    private float cheekWeld;
    private const float ScopeWeld = 0.93f, OpenWeld = 0.5f;
    private readonly HandPose[] hands = [new(), new()];

    public GunObject? gun { get; private set; }
    public GrenadeInHand? grenade { get; private set; }
    /// <summary>Poses the hands while nothing is in them; without it the arms are hidden then.</summary>
    internal Action<HandPose, HandPose>? EmptyHands;
    public Animator animator { get; private set; } = null!;
    /// <summary>A grenade has left the hand.</summary>
    public event Action? Thrown;
    internal void OnThrow() => Thrown?.Invoke();
    /// <summary>Raised with true when a slash's damage window opens, and with false when it closes.</summary>
    public event Action<bool>? SlashWindow;
    internal void OnCut(bool cuts) => SlashWindow?.Invoke(cuts);
    /// <summary>The gun's parent. Its local pose is the gun's camera-space pose before animation.</summary>
    public Transform holder { get; private set; } = null!;
    /// <summary>Whether the player aims down sights. The caller moves the holder into position.</summary>
    public bool aims { get; set; }
    private const float AimSeconds = 0.18f;
    /// <summary>0 at the hip or in front of a wall, 1 with the eye behind the sights.</summary>
    public float aiming => Interpolation.SmoothStep(aim) * (1 - clearance.Lowered);
    /// <inheritdoc cref="WallAvoidance.HasRoomToAim"/>
    public bool HasRoomToAim(float ahead) => clearance.HasRoomToAim(ahead, aims);

    // IK weights of the left hand's targets, driven by the clips.
    internal float toMagazine, toPouch, toBolt, toGate, toBreech, toAway, toCover;
    /// <summary>How far a thrown blade has left the hand.</summary>
    internal float released;
    /// <summary>During a tube reload: the weight of the loading pose, and how far the cartridge is from the gate.</summary>
    private float turnedToLoad, fetching;
    private float inspecting, pressCheck;

    /// <summary>An outfit's arm mesh, cached. The first call is slow, so preload it on a worker thread.</summary>
    public static Mesh MeshOf(Outfit outfit)
    {
        _ = outfit.Cloth;
        return Meshes.GetOrAdd(outfit.Name, _ => new(() => ArmsMesh.WithLods(outfit))).Value;
    }

    /// <summary>Inserts a pivot between the animated transforms and the gun, for one more additive motion.</summary>
    public Transform AddHinge(string name)
    {
        var hinge = new SceneObject(name, cameraSpace.parent!).transform;
        cameraSpace.SetParent(hinge, keepWorldPose: false);
        return hinge;
    }

    public static FirstPersonArms Make(Outfit outfit, Transform eye) => Make(outfit, new SceneObject("Arms", eye));

    /// <param name="onto">An object at the camera, whose other components may drive the arms.</param>
    public static FirstPersonArms Make(Outfit outfit, SceneObject onto)
    {
        var arms = onto.AddComponent<FirstPersonArms>();
        arms.carry = new SceneObject(ArmClips.Carry, arms.transform).transform;
        arms.carry.localPosition = Pivot;
        arms.act = new SceneObject(ArmClips.Act, arms.carry).transform;
        Transform eyeAgain = arms.cameraSpace = new SceneObject("Seen From The Eye", arms.act).transform;
        eyeAgain.localPosition = -Pivot;
        arms.clearance = new(arms.transform, eyeAgain, Pivot);
        arms.loadingHinge = arms.AddHinge("Loading");
        arms.holder = new SceneObject("Holder", eyeAgain).transform;
        var skeleton = new SceneObject("Bones", arms.transform).transform;
        for (var i = 0; i < arms.bones.Length; i++)
        {
            var side = i < ArmsMesh.Bones ? "Right " : "Left ";
            arms.bones[i] = new SceneObject(side + i % ArmsMesh.Bones, skeleton).transform;
        }
        var renderer = new SceneObject("Sleeves and Gloves", arms.transform).AddComponent<SkinnedMeshRenderer>();
        renderer.castShadows = false; // a shadow of arms without a body would darken the hands and look odd on the ground
        (renderer.bones, renderer.mesh, renderer.sharedMaterial, renderer.enabled) = (arms.bones, MeshOf(outfit), outfit.Cloth, false);
        arms.sleeves = renderer;
        renderer.lightLayers |= FillLightLayer;
        var fill = new SceneObject("Fill Light", arms.transform).AddComponent<Light>();
        fill.transform.localPosition = new(-0.1f, 0.45f, 0.1f);
        (fill.intensity, fill.range, fill.lightLayers) = (0.45f, 2.5f, FillLightLayer);
        arms.animator = arms.sceneObject.AddComponent<Animator>();
        return arms;
    }

    /// <summary>Takes a gun and fits the hands to its current parts. The previous gun is unparented, not destroyed.</summary>
    public void Hold(GunObject next)
    {
        Drop();
        gun = next;
        next.transform.SetParent(holder, keepWorldPose: false);
        next.transform.SetLocalPose(Vector3.Zero, Angles.ToRotation(next.fpsGunHingeRot));
        holder.SetLocalPose(next.fpsGunHingePos, Quaternion.Identity);
        holds = new GunGrips(next);
        cheekWeld = next.GetCurrentActiveSight() is { customCamLens: true } ? ScopeWeld : OpenWeld;
        animator.controller = ArmClips.For(next, holds);
    }

    public void Hold(GrenadeInHand next)
    {
        Drop();
        grenade = next;
        next.transform.SetParent(cameraSpace, keepWorldPose: false);
        next.transform.SetLocalPose(GrenadeAtRest, Angles.ToRotation(6, -14, -12));
        animator.controller = ArmClips.Throwing;
    }

    private static readonly Vector3 GrenadeAtRest = new(0.135f, -0.185f, 0.40f);
    /// <summary>From the middle of the grenade to the fingertips.</summary>
    private const float HalfHand = 0.08f;

    public void Drop()
    {
        ResetWeights();
        throwEnds = -1;
        if (gun.IsAlive()) gun!.transform.SetParent(null);
        if (grenade.IsAlive()) grenade!.transform.SetParent(null);
        (gun, grenade, holds) = (null, null, null);
    }

    private void ResetWeights()
    {
        (toMagazine, toPouch, toBolt, toGate, toBreech, toAway, toCover, released, turnedToLoad, inspecting, aim) = (0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
        loadingHinge.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        if (gun.IsAlive()) gun!.body.sceneObject.SetActive(true);
    }

    protected override void Update()
    {
        aim = Math.Clamp(aim + (aims && holds?.Kind != GunHold.Blade ? 1 : -1) * Time.deltaTime / AimSeconds, 0, 1);
        // Aiming damps the walk bob.
        animator.SetLayerWeight(0, 1 - 0.86f * aiming);
        // And the recoil, so that a scope doesn't clip into the camera.
        animator.SetLayerWeight(1, 1 - 0.55f * aiming);
    }

    protected override void LateUpdate()
    {
        sleeves.enabled = gun.IsAlive() || grenade.IsAlive() || EmptyHands is not null;
        if (!sleeves.enabled) return;
        if (gun.IsAlive() && holds is not null)
        {
            if (holds.IsFedByHand) FollowLoading(holds);
            if (holds.Kind != GunHold.Blade) PlaceGun(gun!);
            hands[0].Set(gun.body, holds.Right);
            if (holds.RightAiming is { } low) hands[0].Blend(gun.body, low, aiming);
            hands[1].Set(holds.Kind == GunHold.Blade ? carry : holds.LeftOn, holds.Left);
            MoveLeft(holds);
            WorkAction(holds);
        }
        else if (grenade.IsAlive())
        {
            clearance.Update(transform.InverseTransformPoint(act.TransformPoint(GrenadeAtRest - Pivot)) + Vector3.UnitZ * HalfHand, default, aims: false);
            grenade!.Pose(hands[0], hands[1], transform);
        }
        else EmptyHands!(hands[0], hands[1]);
        for (var side = 0; side < 2; side++) PoseArm(hands[side], side == 0);
    }

    /// <summary>Applies wall avoidance, and keeps the sights near the camera while aiming.</summary>
    private void PlaceGun(GunObject held)
    {
        var rotation = holder.localRotation * held.transform.localRotation;
        clearance.Update(holder.localPosition + Vector3.Transform(held.transform.InverseTransformPoint(held.firingPoint.position), rotation),
            (held.fpsGunHingePos - holder.localPosition) with { Z = 0 }, aims);
        if (aiming == 0) return;
        // The eye's rest position on the gun, carried along by the animation.
        var cheek = held.body.TransformPoint(Vector3.Transform(-holder.localPosition, Quaternion.Conjugate(rotation)));
        clearance.Shift((transform.position - cheek) * (aiming * cheekWeld));
    }

    /// <summary>Resets an interrupted animation.</summary>
    public void ResetPose()
    {
        animator.Rebind();
        ResetWeights();
    }

    public void Draw()
    {
        // A throw ends by drawing the next blade.
        if (Time.time > throwEnds) animator.Play(ArmClips.Draw);
    }
    private float throwEnds = -1;

    public void Fire()
    {
        if (holds?.Kind == GunHold.Blade) throwEnds = Time.time + ArmClips.BladeThrowSeconds;
        animator.CrossFadeInFixedTime(ArmClips.Fire, 0.02f, 1);
    }

    public void Reload(bool empty) => animator.CrossFadeInFixedTime(empty ? ArmClips.ReloadEmpty : ArmClips.Reload, 0.04f, 1);

    public void LoadLauncher() => animator.CrossFadeInFixedTime(ArmClips.LoadLauncher, 0.02f, 1);

    private void MoveLeft(GunGrips held)
    {
        var left = hands[1];
        var pouch = transform.TransformPoint(new(-0.20f, -0.52f, 0.12f));
        var down = Quaternion.Normalize(transform.rotation * GripPose.Facing(new(0.4f, 0.2f, 0.9f), new(-0.9f, 0, 0.4f)));
        if (held.Magazine is { } magazine)
        {
            // The magazine travels to the pouch and back with the hand.
            if (toPouch > 0) magazine.On.position += (pouch - transform.TransformPoint(new(0, -0.2f, 0.3f))) * toPouch;
            left.Blend(magazine.On, magazine.Grasp, toMagazine);
        }
        else left.Blend(pouch, down, GripPose.Relaxed, toPouch);
        held.Cover?.Pull(left, gun!.body, toCover);
        // A grenade is pushed into the launcher's tube from behind.
        if (toBreech > 0 && gun!.mechanism.Find(Moves.LauncherTube)?.transform is { } tube)
            left.Blend(tube.TransformPoint(new(-0.03f, -0.035f, -0.16f)),
                Quaternion.Normalize(gun.body.rotation * GripPose.Facing(new(0.25f, 0.3f, 0.92f), new(-0.7f, -0.55f, 0.4f))), HandTarget.Pinch, toBreech);
        // A pistol is inspected in one hand.
        var inspects = held.Kind == GunHold.Pistol && gun!.gunAnim.GetCurrentAnimatorStateInfo() is { normalizedTime: < 0.88f } state
            && (state.name == gun.gunInspectClip?.name || state.name == gun.emptyInspectClip?.name);
        inspecting = Math.Clamp(inspecting + (inspects ? 1 : -1) * Time.deltaTime / 0.3f, 0, 1);
        left.Blend(pouch, down, GripPose.Relaxed, MathF.Max(toAway, Interpolation.SmoothStep(inspecting)));
        if (toBreech > 0 || round is not null) ShowRound(left);
    }

    /// <summary>Whichever hand is on that side works bolt, lever and loading gate, or lets go of a blade.</summary>
    private void WorkAction(GunGrips held)
    {
        var body = gun!.body;
        if (held.Kind == GunHold.Blade)
        {
            body.sceneObject.SetActive(released < 0.3f);
            hands[0].Blend(hands[0].Wrist, hands[0].Rotation, GripPose.Relaxed, released);
        }
        if (gun.mechanism.Find(Moves.Lever) is { } lever)
        {
            // The fingers go with the loop; the wrist turns less than half as far.
            var angle = lever.degrees * gun.mechanism.Get(Moves.Lever) * Angles.ToRadians;
            var axis = lever.transform.TransformDirection(lever.axis);
            Quaternion swung = Quaternion.CreateFromAxisAngle(axis, angle), turned = Quaternion.CreateFromAxisAngle(axis, angle * 0.4f);
            var knuckle = Vector3.Transform(Finger.All[3].Joints[1], hands[0].Rotation);
            hands[0].Wrist = lever.transform.position + Vector3.Transform(hands[0].Wrist + knuckle - lever.transform.position, swung)
                - Vector3.Transform(knuckle, turned);
            hands[0].Rotation = turned * hands[0].Rotation;
        }
        if (held.Bolt is { } bolt) bolt.Pull(hands[bolt.IsRight ? 0 : 1], body, bolt.IsRight ? MathF.Max(toBolt, BoltCycle()) : toBolt);
        if (held.Handle is { } handle) handle.Pull(hands[handle.IsRight ? 0 : 1], body, PressCheck());
        if (held.Gate is not { } gate || toGate == 0) return;
        if (!held.IsFedByHand) { gate.Pull(hands[1], body, toGate); return; }
        // Each cartridge comes up from below the screen.
        var cartridge = gate.On.GetComponent<MovingPiece>()!;
        var at = gate.On.parent!.TransformPoint(cartridge.restPosition + Vector3.Transform(cartridge.shift * fetching, cartridge.restRotation))
            + transform.TransformDirection(GripPose.ForSide(new Vector3(0.04f, -0.13f, -0.05f), gate.IsRight)) * fetching * fetching;
        if (gun.mechanism.Get(Moves.Load) > 0) gate.On.position = at;
        gate.Pull(hands[gate.IsRight ? 0 : 1], body, toGate, at + gate.On.TransformDirection(gate.Point));
    }

    /// <summary>IK weight of the shooting hand on a bolt that is cycled after each shot.</summary>
    private float BoltCycle()
    {
        var state = gun!.gunAnim.GetCurrentAnimatorStateInfo();
        if (!gun.mechanism.Has(Moves.BoltHandle) || state.name != gun.gunshotClip?.name) return 0;
        return Interpolation.SmoothStep(0.08f, 0.23f, state.normalizedTime) * Interpolation.SmoothStep(1, 0.87f, state.normalizedTime);
    }

    /// <summary>IK weight of the hand that opens the action during an inspection.</summary>
    private float PressCheck()
    {
        var state = gun!.gunAnim.GetCurrentAnimatorStateInfo();
        return pressCheck = state.name != gun.gunInspectClip?.name ? MathF.Max(0, pressCheck - Time.deltaTime / 0.1f)
            : Interpolation.SmoothStep(0.40f, 0.51f, state.normalizedTime) * Interpolation.SmoothStep(0.90f, 0.78f, state.normalizedTime);
    }

    /// <summary>A tube reload repeats once per cartridge, so the hand is synchronised with the gun's current clip.</summary>
    private void FollowLoading(GunGrips held)
    {
        const float seconds = 0.35f, pushedIn = 0.68f;
        var state = gun!.gunAnim.GetCurrentAnimatorStateInfo();
        var part = Math.Clamp(state.normalizedTime, 0, 1);
        var loading = state.name is { } name && gun.reloadClip is { } clip && name.StartsWith(clip.name, StringComparison.Ordinal);
        bool Is(string step) => loading && state.name.EndsWith(step, StringComparison.Ordinal);
        // An empty gun has its action worked first.
        toGate = !loading ? 0 : Is("_Load") ? 1 : Is("_Close")
            ? 1 - Interpolation.SmoothStep(part) : Interpolation.SmoothStep(Is("_Empty") ? 0.88f : 0, 1, part);
        fetching = Is("_Load") ? part < pushedIn ? gun.mechanism.Get(Moves.Load) : Interpolation.SmoothStep(pushedIn, 1, part) : Is("_Close") ? fetching : 1;
        turnedToLoad = Math.Clamp(turnedToLoad + (loading && !Is("_Close") ? 1 : -1) * Time.deltaTime / seconds, 0, 1);
        // The gate is turned towards the camera.
        var (at, rotation) = held.Gate is { IsRight: true } ? (new Vector3(-0.10f, 0.015f, 0.05f), new Vector3(3, 12, 24))
            : (new Vector3(0.02f, 0.06f, 0.04f), new Vector3(-4, -34, -72));
        loadingHinge.SetLocalPose(at * Interpolation.SmoothStep(turnedToLoad), Angles.ToRotation(rotation * Interpolation.SmoothStep(turnedToLoad)));
    }

    /// <summary>Shows the launcher's grenade between the fingers.</summary>
    private void ShowRound(HandPose left)
    {
        if (round is null)
        {
            round = new SceneObject("Cartridge", transform).AddComponent<MeshRenderer>();
            (round.sharedMaterial, round.mesh) = (Rooms.Props.Plain, LaunchedGrenade.GrenadeMesh.Value);
        }
        round.sceneObject.SetActive(toBreech > 0 && (toAway > 0 || toBreech > 0.99f));
        round.transform.SetPositionAndRotation(left.Wrist + Vector3.Transform(GripPose.ForSide(new Vector3(-0.036f, -0.040f, 0.128f), false), left.Rotation),
            Quaternion.Normalize(left.Rotation * Angles.ToRotation(-20, 10, 0)));
    }
    [NotCloned] private MeshRenderer? round;

    /// <summary>
    /// A view model has no body to reach from, so the arm is solved backwards from the hand: the forearm leans towards its lower corner of the
    /// screen as far as a nearly straight wrist allows.
    /// </summary>
    private void PoseArm(HandPose hand, bool right)
    {
        var first = right ? 0 : ArmsMesh.Bones;
        var wrist = hand.Wrist;
        var lower = Swing(hand.Rotation, wrist - transform.TransformPoint(GripPose.ForSide(Elbow, right)), MaxWristBend);
        var forearm = Vector3.Transform(Vector3.UnitZ * SleeveSdf.Lower, lower);
        var elbow = wrist - forearm;
        var upper = Swing(lower, elbow - transform.TransformPoint(GripPose.ForSide(Shoulder, right)), MathF.PI / 2);
        Put(ArmBone.Upper, elbow - Vector3.Transform(Vector3.UnitZ * SleeveSdf.Upper, upper), upper);
        Put(ArmBone.Lower, elbow, lower);
        Put(ArmBone.Wrist, wrist - forearm / 2, lower);
        Put(ArmBone.Hand, wrist, hand.Rotation);
        for (var finger = 0; finger < 5; finger++)
        {
            var form = Finger.All[finger];
            var rotation = hand.Rotation;
            var at = wrist + Vector3.Transform(GripPose.ForSide(form.Joints[0], right), rotation);
            for (var joint = 0; joint < 3; joint++)
            {
                rotation = Quaternion.Normalize(rotation * GripPose.ForSide(GripPose.Bend(finger, joint, hand.JointAngles), right));
                Put(form.Bone + joint, at, rotation);
                at += Vector3.Transform(GripPose.ForSide(form.Joints[joint + 1] - form.Joints[joint], right), rotation);
            }
        }

        void Put(ArmBone bone, Vector3 at, Quaternion rotation) => bones[first + (int)bone].SetPositionAndRotation(at, Quaternion.Normalize(rotation));
    }

    /// <summary>Turns a bone towards a direction without twist; the angle eases into its limit.</summary>
    private static Quaternion Swing(Quaternion bone, Vector3 towards, float limit)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, bone);
        var axis = Vector3.Cross(forward, towards);
        if (axis.LengthSquared() < 1e-10f) return bone;
        var angle = MathF.Atan2(axis.Length(), Vector3.Dot(forward, towards));
        return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), limit * MathF.Tanh(angle / limit)) * bone;
    }
}
