using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Proving;

/// <summary>
/// Moves the camera between first person, third person and the death view. The eye stays where it is, and the hands with it.
/// </summary>
internal sealed class PlayerView : Component
{
    private const float WallClearance = 0.18f, PullOutSpeed = 4, FollowSpeed = 5, CrossingSpeed = 7, DoorwaySeconds = 0.9f;
    /// <summary>In metres. Anything wider is no post or trunk.</summary>
    private const float MaxPostWidth = 0.75f;
    private const float SecondsToSidestep = 0.3f, SecondsToPullIn = 0.7f;
    /// <summary>The extension from which the body is shown. Nearer, the camera would be inside it, and the arms would end in the air.</summary>
    private const float OutsideHead = 0.2f;
    private static readonly Vector3 Shoulder = new(0.58f, 0.12f, 0), Behind = new(0, 0, -2.4f), AboveBody = new(0, 0.9f, -2.4f),
        FromHipsToEye = new(0, 0.7f, 0);
    private static readonly RaycastHit[] met = new RaycastHit[16];

    /// <summary>The full body, which others see.</summary>
    public static int BodyLayer => Layers.Find(LNC.RemoteBody);
    /// <summary>The arms, what they hold, and the trunk seen from above.</summary>
    public static int FirstPersonLayer => Layers.Find(LNC.Weapon);

    public bool thirdPerson, dead;
    /// <summary>The body's hips, which the death view follows: the body may fall off a ladder or a roof.</summary>
    public Transform hips = null!;
    private Vector3 watched;
    /// <summary>The level direction of the death view.</summary>
    private Quaternion? deathView;
    private Camera camera = null!;
    /// <summary>How far the camera has been pulled out, as a fraction of its way back.</summary>
    private float extension;
    /// <summary>How far the camera is to the side: 1 over the right shoulder, -1 over the left one, in between on its way or where walls are close.</summary>
    private float aside = 1;
    /// <summary>For how long there has been too little room beside the player. In a doorway that passes.</summary>
    private float narrowFor;
    private bool usesLeft;
    /// <summary>For how long a post or trunk has stood between the camera and the player.</summary>
    private float coveredFor;

    public Transform Eye => transform.parent!;
    /// <summary>Level with the eye, on the line through the crosshair: where the rays for using and grabbing begin.</summary>
    public Transform Reach { get; private set; } = null!;

    /// <param name="camera">A child of the eye.</param>
    public static PlayerView Add(Camera camera)
    {
        var view = camera.sceneObject.AddComponent<PlayerView>();
        (view.camera, view.Reach, camera.shadowOnlyLayers) = (camera, new SceneObject("Reach", view.Eye).transform, 1 << BodyLayer);
        view.LateUpdate();
        return view;
    }

    protected override void LateUpdate()
    {
        bool showsBody = dead ? WatchFallenBody() : FollowEye();
        Reach.localPosition = transform.localPosition with { Z = 0 };
        camera.cullingMask = ~((dead || showsBody ? 1 << FirstPersonLayer : 0) | (showsBody ? 0 : 1 << BodyLayer));
    }

    /// <returns>Whether the camera has left the head.</returns>
    private bool WatchFallenBody()
    {
        Quaternion level = deathView ??= FindRoomForDeathView();
        watched = Vector3.Lerp(watched, hips.position + FromHipsToEye, MathF.Min(FollowSpeed * Time.deltaTime, 1));
        Vector3 back = Vector3.Transform(AboveBody, level);
        PullOut(FreeShare(watched, back));
        transform.SetPositionAndRotation(watched + back * extension, level * Angles.ToRotation(float.Lerp(75, 34, extension), 0, 0));
        return extension > OutsideHead || watched.Y < Eye.position.Y - 0.5f; // a body that rolled against a fence is seen from above
    }

    /// <summary>The first-person view or, where there is room for it, the third-person one.</summary>
    /// <returns>Whether the camera has left the head.</returns>
    private bool FollowEye()
    {
        deathView = null;
        watched = thirdPerson ? BelowCeiling(Eye.position) : Eye.position;
        Vector3 back = Eye.TransformDirection(Behind);
        // First to the side, then back: where a wall stops the camera close behind the body, the body doesn't hide what the player aims at.
        bool hasRoom = thirdPerson && MoveAside(back);
        PullOut(hasRoom ? RoomForNow(Beside(aside), back) : 0);
        bool isOutside = extension > OutsideHead;
        transform.SetLocalPose(isOutside ? Eye.InverseTransformPoint(Beside(aside) + back * extension) : default, Quaternion.Identity);
        return isOutside;
    }

    private void PullOut(float free) => extension = MathF.Min(free, extension + PullOutSpeed * Time.deltaTime);
    private Vector3 Beside(float at) => watched + Aside(at);
    private Vector3 Aside(float at) => Eye.TransformDirection(Shoulder with { X = Shoulder.X * at });

    /// <summary>Whoever jumps in a room is seen from a little lower, or the ceiling would push the camera into the head.</summary>
    private Vector3 BelowCeiling(Vector3 eye)
    {
        const float below = 0.3f;
        // A view that looks down also needs room above.
        float needed = Shoulder.Y + WallClearance + 0.02f + Math.Clamp(Eye.TransformDirection(Behind).Y, 0, 0.6f);
        return Physics.Raycast(eye - Vector3.UnitY * below, Vector3.UnitY, below + needed, out RaycastHit ceiling, 1, TriggerQuery.Ignore)
            ? eye + Vector3.UnitY * (ceiling.distance - below - needed) : eye;
    }

    /// <summary>
    /// Moves the camera to the side: over the left shoulder while a wall is close on the right, and never to where a wall is closer behind it.
    /// Past a doorway it stays in line with it, and so sees through it. Returns whether there is enough room.
    /// </summary>
    private bool MoveAside(Vector3 back)
    {
        float right = FreeShare(watched, Aside(1)), left = FreeShare(watched, Aside(-1));
        // It takes a little more room to go outside than to stay there, or the view would flicker along a wall.
        float needed = extension > 0 ? 0.6f : 0.8f;
        usesLeft = left > right && right < (usesLeft ? 0.95f : needed)
            || (usesLeft || coveredFor > SecondsToSidestep) && left > needed && RoomBehind(right * 0.95f) < RoomBehind(-left * 0.95f);
        bool hasRoom = (usesLeft ? left : right) > needed;
        narrowFor = hasRoom && MathF.Abs(aside) > 0.55f ? 0 : narrowFor + Time.deltaTime;
        bool isInDoorway = extension > 0 && narrowFor < DoorwaySeconds;
        aside = Math.Clamp(aside, -left * 0.95f, right * 0.95f);
        float step = CrossingSpeed * Time.deltaTime, next = aside + Math.Clamp((usesLeft ? -left : right) * 0.95f - aside, -step, step);
        if (narrowFor > DoorwaySeconds || RoomBehind(next, pastPosts: true) >= RoomBehind(aside, pastPosts: true)) aside = next;
        return hasRoom || isInDoorway;

        float RoomBehind(float at, bool pastPosts = false) => ShareBeforeWindow(Beside(at), back, pastPosts);
    }

    /// <summary>A post or trunk behind the player passes while he walks or turns; only one that stays there pulls the camera in.</summary>
    private float RoomForNow(Vector3 from, Vector3 offset)
    {
        float free = ShareBeforeWindow(from, offset), beyond = ShareBeforeWindow(from, offset, pastPosts: true);
        coveredFor = beyond > free ? coveredFor + Time.deltaTime : 0;
        return coveredFor < SecondsToPullIn ? beyond : free;
    }

    /// <summary>Like <see cref="FreeShare"/>, but the camera doesn't go through a window: from there, the wall around it would hide everything else.</summary>
    private static float ShareBeforeWindow(Vector3 from, Vector3 offset, bool pastPosts = false)
    {
        float free = FreeShare(from, offset, pastPosts), sill = FreeShare(from - Vector3.UnitY, offset, pastPosts);
        bool isWindow = sill < 1 && FreeShare(from + Vector3.UnitY * 0.7f, offset, pastPosts) is < 1 and var lintel
            && MathF.Abs(sill - lintel) * offset.Length() < 0.3f;
        return isWindow ? MathF.Min(free, sill) : free;
    }

    /// <summary>How much of the way the camera can go.</summary>
    private static float FreeShare(Vector3 from, Vector3 offset, bool pastPosts = false)
    {
        int count = Physics.SphereCastAll(from, WallClearance, offset, offset.Length(), met, 1, TriggerQuery.Ignore);
        for (int i = 0; i < count; i++) if (!pastPosts || !IsPost(met[i].collider.bounds.Size)) return met[i].distance / offset.Length();
        return 1;

        static bool IsPost(Vector3 size) => MathF.Max(size.X, size.Z) < MaxPostWidth;
    }

    /// <summary>From behind the fallen player or, if a wall or low cover is there, from the side with the most room.</summary>
    private Quaternion FindRoomForDeathView()
    {
        Quaternion ahead = Angles.Look(Vector3.Cross(Eye.right, Vector3.UnitY), Vector3.UnitY);
        return new float[] { 0, 45, -45, 90, -90, 135, -135, 180 }.Select(turn => ahead * Angles.ToRotation(0, turn, 0))
            .MaxBy(seen => FreeShare(transform.root.position + FromHipsToEye, Vector3.Transform(AboveBody, seen)));
    }
}
