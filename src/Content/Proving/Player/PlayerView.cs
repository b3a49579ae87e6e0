using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Proving;

/// <summary>
/// Moves the camera between first person, third person and the death view. The eye stays where it is, and the hands with it.
/// </summary>
internal sealed class PlayerView : Component
{
    private const float WallClearance = 0.18f, PullOutSpeed = 4, FollowSpeed = 5, CrossingSpeed = 7;
    private const float SecondsToSidestep = 0.3f, SecondsToPullIn = 0.8f;
    /// <summary>Nearer to the middle than this, the player's body hides what he aims at.</summary>
    private const float ClearOfBody = 0.6f;
    /// <summary>The extension from which the body is shown. Nearer, the camera would be inside it, and the arms would end in the air.</summary>
    private const float OutsideHead = 0.2f;
    private static readonly Vector3 Shoulder = new(0.58f, 0.12f, 0), Behind = new(0, 0, -2.4f), AboveBody = new(0, 0.9f, -2.4f),
        FromHipsToEye = new(0, 0.7f, 0);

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
    private bool usesLeft;
    /// <summary>For how long a post, a tree or the player's own body has hidden what he aims at, or a wall has kept the camera in his head.</summary>
    private float hiddenFor;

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
        // First to the side, then back: where a wall stops the camera close behind the body, the body doesn't hide what the player aims at.
        PullOut(thirdPerson ? MoveAside() : 0);
        bool isOutside = extension > OutsideHead;
        Vector3 back = Eye.TransformDirection(Behind) * extension;
        transform.SetLocalPose(isOutside ? Eye.InverseTransformPoint(Beside(aside) + back) : default, Quaternion.Identity);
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
    /// Moves the camera over the right shoulder or, where that side has less room, over the left one. What hides the view only in passing, like a tree or the
    /// frame of a doorway, leaves it where it is.
    /// </summary>
    /// <returns>How much of the way back is free.</returns>
    private float MoveAside()
    {
        float right = FreeShare(watched, Aside(1)) * 0.95f, left = FreeShare(watched, Aside(-1)) * 0.95f;
        // It leaves the right side only when it must, and returns as soon as there is as much room.
        usesLeft = (usesLeft || right < ClearOfBody || hiddenFor > SecondsToSidestep) && left * RoomBehind(-left) > right * RoomBehind(right);
        float goal = usesLeft ? -left : right, step = CrossingSpeed * Time.deltaTime;
        aside = Math.Clamp(aside, -left, right);
        float next = aside + Math.Clamp(goal - aside, -step, step);
        if (hiddenFor > SecondsToPullIn || RoomPastPosts(next) >= RoomPastPosts(aside)) aside = next;

        float free = RoomBehind(aside), pastPosts = RoomPastPosts(aside);
        hiddenFor = free < MathF.Max(pastPosts, OutsideHead) || MathF.Abs(aside) < ClearOfBody ? hiddenFor + Time.deltaTime : 0;
        return hiddenFor < SecondsToPullIn ? pastPosts : MathF.Abs(goal) < ClearOfBody ? 0 : free;
    }

    /// <summary>How much of the way back is free there. It ends at a window: from outside, the wall around it would hide everything else.</summary>
    private float RoomBehind(float at)
    {
        Vector3 from = Beside(at), back = Eye.TransformDirection(Behind);
        return MathF.Min(FreeShare(from, back), MathF.Max(FreeShare(from - Vector3.UnitY, back), FreeShare(from + Vector3.UnitY * 0.7f, back)));
    }

    /// <summary>The same, but past a post or a tree: whatever leaves a way around it on both sides.</summary>
    private float RoomPastPosts(float at)
    {
        Vector3 from = Beside(at), back = Eye.TransformDirection(Behind), side = Eye.right * 0.7f;
        float free = RoomBehind(at), past = MathF.Min(WayAround(from + side), WayAround(from - side));
        Vector3 end = from + back * past;
        return past > free + 0.1f && !Hits(end + side, end) && !Hits(end - side, end) ? past : free;

        // No way leads over a window's sill.
        float WayAround(Vector3 start) => MathF.Min(WayFrom(start), WayFrom(start - Vector3.UnitY));
        float WayFrom(Vector3 start) => Hits(watched, start) ? 0
            : Physics.Raycast(start, back, back.Length(), out RaycastHit wall, 1, TriggerQuery.Ignore) ? (wall.distance - WallClearance) / back.Length() : 1;
        static bool Hits(Vector3 start, Vector3 end) => Physics.Linecast(start, end, 1, TriggerQuery.Ignore);
    }

    /// <summary>How much of the way the camera can go.</summary>
    private static float FreeShare(Vector3 from, Vector3 offset) =>
        Physics.SphereCast(from, WallClearance, offset, offset.Length(), out RaycastHit wall, 1, TriggerQuery.Ignore) ? wall.distance / offset.Length() : 1;

    /// <summary>From behind the fallen player or, if a wall or low cover is there, from the side with the most room.</summary>
    private Quaternion FindRoomForDeathView()
    {
        Quaternion ahead = Angles.Look(Vector3.Cross(Eye.right, Vector3.UnitY), Vector3.UnitY);
        return new float[] { 0, 45, -45, 90, -90, 135, -135, 180 }.Select(turn => ahead * Angles.ToRotation(0, turn, 0))
            .MaxBy(seen => FreeShare(transform.root.position + FromHipsToEye, Vector3.Transform(AboveBody, seen)));
    }
}
