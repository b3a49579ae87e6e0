using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Characters.Arms;

/// <summary>
/// Grip poses and IK targets of both hands, fitted to a gun's actual geometry: grip and trigger, fore-end or support grip, magazine, bolt and gate. Must be
/// rebuilt when a part changes.
/// </summary>
internal sealed class GunGrips
{
    private const float Reach = 0.15f;
    /// <summary>A shorter distance from magazine to the barrel's end leaves no room for a hand.</summary>
    private const float ShortForeEnd = 0.203f;

    private static readonly Quaternion FromAbove = GripPose.Facing(new(0.62f, 0.30f, 0.72f), new(-0.55f, 0.82f, 0.1f));

    public readonly GunHold Kind;
    public readonly GripPose Right, Left;
    /// <summary>The right hand's pose while aiming, if its usual pose would block the sights.</summary>
    public readonly GripPose? RightAiming;
    /// <summary>What the left hand holds at rest and when reloading. Each pose is local to its transform.</summary>
    public readonly Transform LeftOn;
    public readonly (Transform On, GripPose Grasp)? Magazine;
    /// <summary>Targets on the bolt or its catch, on what a press check pulls, the loading gate and a machine gun's feed cover.</summary>
    public readonly HandTarget? Bolt, Handle, Gate, Cover;
    /// <summary>Whether a tube magazine is loaded one cartridge at a time.</summary>
    public readonly bool IsFedByHand;

    public GunGrips(GunObject gun)
    {
        var body = gun.body;
        Vector3 PointOf(string name, Vector3 otherwise) => gun.GetPoint(name) is { } point ? body.InverseTransformPoint(point.position) : otherwise;
        // The barrel's end: a suppressor is too hot to hold.
        Vector3 hand = PointOf("hand", default), muzzle = body.InverseTransformPoint(gun.muzzlePoint.position);
        Kind = gun.hold;
        var magazine = gun.mechanism.Find(Moves.Magazine)?.transform;
        var around = DistanceGrid.Of(body, body, Around(hand, Reach));

        if (Kind == GunHold.Blade)
        {
            // The blade emerges on the thumb side.
            Right = GripPose.Fit(around, true, GripPose.Facing(new(0.05f, -0.88f, 0.46f), new(1, 0.05f, 0)), hand, new(0.002f, -0.014f, 0.074f), Vector3.UnitX,
                0.05f, 0.02f);
            Right.Reach(around, true, 0, hand + new Vector3(-0.022f, -0.004f, 0.036f));
            // The other hand is a fist held up as a guard, in the arms' space.
            Left = new() { Wrist = new(-0.33f, -0.075f, 0.09f), Rotation = GripPose.Facing(new(0.40f, 0.45f, 0.80f), new(-0.55f, 0.78f, -0.25f)) };
            for (var i = 0; i < 15; i++) Left.JointAngles[i] = i < 3 ? 0.4f : i % 3 == 2 ? 0.7f : 1.15f;
            Left.JointAngles[15] = 0.35f;
            LeftOn = body;
            return;
        }

        IsFedByHand = GunTraits.Of(gun.itemID).LoadsSingleRounds;
        GripPose right = null!;
        GripPose? aiming = null;
        (Transform On, GripPose Grasp) left = (body, null!);
        (Transform On, GripPose Grasp)? box = null;
        HandTarget? bolt = null, handle = null;
        // This runs during play, so the hands are fitted in parallel. Update the lazy world matrices first, or the jobs would race for them.
        foreach (var part in gun.sceneObject.GetComponentsInChildren<Transform>(includeInactive: true)) _ = part.localToWorld;
        var joined = Kind == GunHold.Pistol && gun.GetPoint("foregrip") is null;
        Jobs.Invoke(() => right = Shooting(), () => left = joined ? (body, AroundTheOther(around, hand)) : UnderForeEnd(gun, hand, muzzle, magazine),
            TakeMagazine, TakeBolt);
        (Right, RightAiming, LeftOn, Left, Magazine, Bolt, Handle, Gate) = (right, aiming, left.On, left.Grasp, box, bolt, handle, AtGate(gun));
        if (gun.mechanism.Find(Moves.FeedCover)?.transform is { } cover && BoundsOf(cover, cover) is { } lid)
            Cover = new(cover, new(lid.Min.X + 0.006f, 0.008f, lid.Min.Z * 0.5f), GripPose.Facing(new(0.35f, 0.60f, 0.72f), new(-0.9f, 0.3f, 0.1f)));

        void TakeMagazine() => box = !IsFedByHand && magazine is not null ? AtMagazine(magazine, Kind) : null;
        void TakeBolt()
        {
            handle = IsFedByHand ? null : AtHandle(gun);
            bolt = AtBolt(gun, hand, handle);
        }
        GripPose AtTrigger(GripPose grasp)
        {
            if (gun.mechanism.Find(Moves.Trigger) is { } trigger && BoundsOf(trigger.transform, body) is { } blade)
                grasp.Reach(around, true, 1, blade.Center with { Z = blade.Max.Z + 0.007f, Y = blade.Center.Y - 0.002f });
            return grasp;
        }
        GripPose Shooting()
        {
            if (OnGrip(around, hand) is { } grasp) return AtTrigger(grasp);
            aiming = AtTrigger(UnderStock(around, hand));
            return AtTrigger(OnStock(around, hand));
        }
    }

    /// <summary>A thumbs-forward grip: the palm fills the free side of the grip, over the other hand's finger tips, and the fingers wrap that hand.</summary>
    private static GripPose AroundTheOther(DistanceGrid gun, Vector3 hand)
    {
        var grasp = GripPose.Fit(gun, false, GripPose.Facing(new(-0.04f, 0.14f, 0.98f), new(-1, -0.04f, -0.1f)), hand + new Vector3(-0.012f, -0.072f, 0.034f),
            new(0, -0.012f, 0.070f), -Vector3.UnitX, 0.07f, 0.02f);
        grasp.Wrist.X -= 0.005f;
        grasp.Reach(gun, false, 0, hand + new Vector3(-0.028f, -0.024f, 0.080f), new Vector3(0.1f, 0.1f, 1));
        for (var finger = 1; finger < 5; finger++)
            (grasp.JointAngles[finger * 3], grasp.JointAngles[finger * 3 + 1], grasp.JointAngles[finger * 3 + 2], grasp.JointAngles[15 + finger]) =
                (0.72f, 0.85f, 0.45f, 0.08f);
        return grasp;
    }

    private static (Transform, GripPose) UnderForeEnd(GunObject gun, Vector3 hand, Vector3 muzzle, Transform? magazine)
    {
        var body = gun.body;
        var pump = (gun.mechanism.Find(Moves.Pump) ?? gun.mechanism.Find(Moves.LauncherTube))?.transform;
        if (pump is null && Foregrip(gun, hand) is { } grip) return (body, AroundUpright(body, grip));
        if (pump is null && magazine is not null && body.InverseTransformPoint(magazine.position).Z is var well && well > hand.Z + 0.05f
            && muzzle.Z - well < ShortForeEnd) return (body, AroundUpright(body, new(0, hand.Y - 0.054f, well)));
        var at = SupportPoint(body, hand, muzzle, magazine, pump);
        var on = pump ?? body;
        // The hand is behind a bipod, which needn't spread its fingers.
        var fore = DistanceGrid.Of(body, on, Around(on.InverseTransformPoint(body.TransformPoint(at)), Reach),
            without: gun.mechanism.Find(Moves.Bipod)?.transform.parent);
        var sightLine = gun.GetPoint("aim") is { } aim ? body.InverseTransformPoint(aim.position).Y : float.MaxValue;
        fore.Ceiling = on.InverseTransformPoint(body.TransformPoint(at with { Y = MathF.Min(muzzle.Y + 0.012f, sightLine - 0.024f) })).Y;
        // The hand comes from the left and below: the fore-end lies in its palm, the fingers close around the far side.
        Vector3 edge = at + new Vector3(-0.004f, 0.004f, 0), outside = Vector3.Normalize(new Vector3(-0.12f, -0.95f, 0.26f));
        var grasp = GripPose.Fit(fore, false, GripPose.Facing(new(0.62f, 0.14f, 0.77f), outside), on.InverseTransformPoint(body.TransformPoint(edge)),
            new(0, -0.016f, 0.070f), outside, 0.05f, 0.02f, press: 0.004f);
        // The thumb lies along the side and points ahead.
        grasp.Reach(fore, false, 0, on.InverseTransformPoint(body.TransformPoint(at + new Vector3(-0.024f, 0.026f, 0.055f))), new Vector3(0.2f, 0.3f, 1));
        return (on, grasp);
    }

    /// <summary>The middle of a handguard's own foregrip, or of a fitted part that hangs below the fore-end, narrow and tall enough for a fist.</summary>
    private static Vector3? Foregrip(GunObject gun, Vector3 hand)
    {
        if (gun.GetPoint("foregrip") is { } own) return gun.body.InverseTransformPoint(own.position);
        foreach (var category in gun.partsCategories)
            if (category.partCategory != PART_CATEGORY.MAGAZINE && category.activePart is { } part
                && BoundsOf(part.model.transform, gun.body) is { Size: { X: < 0.05f, Y: > 0.05f, Z: < 0.07f }, Max.Y: < 0 } box
                && box.Min.Z > hand.Z + 0.12f) return new(0, box.Max.Y - 0.058f, box.Center.Z);
        return null;
    }

    /// <summary>Around a vertical foregrip or a magazine well.</summary>
    private static GripPose AroundUpright(Transform body, Vector3 at)
    {
        var grid = DistanceGrid.Of(body, body, Around(at, Reach));
        var rotation = GripPose.Facing(new(0.12f, 0.22f, 0.96f), new(-1, -0.05f, 0.12f));
        var grasp = GripPose.Fit(grid, false, rotation, at, new(0, -0.014f, 0.070f), -Vector3.UnitX, 0.06f);
        grasp.Reach(grid, false, 0, at + new Vector3(-0.028f, 0.050f, 0.035f), Vector3.UnitZ);
        return grasp;
    }

    private static (Transform, GripPose)? AtMagazine(Transform magazine, GunHold kind)
    {
        if (BoundsOf(magazine, magazine) is not { } box) return null;
        var grid = DistanceGrid.Of(magazine, magazine, Around(box.Center, 0.15f));
        // A long magazine is gripped around its front, a short one by its base.
        var grasp = kind == GunHold.Pistol
            ? GripPose.Fit(grid, false, GripPose.Facing(new(0.75f, 0.35f, 0.55f), new(-0.25f, -1, 0.2f)),
                new(0, box.Min.Y, box.Center.Z), new(0.002f, -0.014f, 0.070f), -Vector3.UnitY)
            : GripPose.Fit(grid, false, GripPose.Facing(new(0.30f, 0.42f, 0.85f), new(-1, -0.1f, 0.30f)),
                new(box.Min.X, float.Lerp(box.Min.Y, box.Max.Y, 0.32f), box.Center.Z), new(0, -0.014f, 0.058f), -Vector3.UnitX);
        return (magazine, grasp.Thumb(grid, false));
    }

    private static readonly Quaternion FromLeft = GripPose.Facing(new(0.30f, 0.55f, 0.78f), new(-0.95f, 0.1f, 0.25f));

    private static HandTarget? AtBolt(GunObject gun, Vector3 hand, HandTarget? handle)
    {
        // The middle of a crossbow's string: the far end of one of its halves.
        if (gun.GetCurrentActiveGunPartData(PART_CATEGORY.GEAR)?.model.moving.FindLast(static piece => piece.move == Moves.String) is { } half)
            return new(half.transform, half.transform.InverseTransformPoint(gun.GetPoint("ARROW")!.position), FromAbove);
        // A bolt that is held open needs only its catch pressed; on a pistol the thumb does that as the hand comes back.
        return gun.emptyInspectClip is null ? handle
            : gun.hold == GunHold.Pistol ? null : new(gun.body, hand + new Vector3(-0.022f, 0.012f, 0.085f), FromLeft);
    }

    /// <summary>Each hand works the handle on its own side, from below, so that no arm reaches across the gun.</summary>
    private static HandTarget? AtHandle(GunObject gun)
    {
        foreach (var name in new[] { Moves.BoltHandle, Moves.ChargingHandle, Moves.Bolt })
            if (gun.mechanism.Find(name)?.transform is { } piece && BoundsOf(piece, piece) is { } handle)
            {
                var side = handle.Max.X + handle.Min.X;
                var knob = Outermost(piece, MathF.Abs(side) < 0.006f ? Vector3.UnitY : Vector3.UnitX * side);
                return side < 0.006f ? new(piece, knob, FromLeft)
                    : new(piece, knob, GripPose.Facing(new(-0.15f, 0.40f, 0.90f), new(0.95f, 0.2f, 0.1f)), IsRight: true);
            }
        return null;
    }

    /// <summary>At the base of the cartridge that goes into a tube, on an arrow's shaft, or behind a revolver's cylinder.</summary>
    private static HandTarget? AtGate(GunObject gun)
    {
        if (gun.mechanism.Find(Moves.Load) is { } round)
            return round.shift.X > 0.01f
                ? new(round.transform, new(0, 0, 0.008f), GripPose.Facing(new(-0.1f, 0.35f, 0.93f), new(0.7f, -0.7f, 0.2f)), IsRight: true)
                : new(round.transform, new(0, 0, 0.012f), GripPose.Facing(new(0.25f, 0.45f, 0.85f), new(0, -0.9f, 0.45f)));
        if (gun.GetPoint("ARROW") is not null && gun.mechanism.Find(Moves.Round) is { } arrow) return new(arrow.transform, new(0, 0, 0.13f), FromAbove);
        if (gun.mechanism.Find(Moves.Crane)?.transform is not { } crane || gun.mechanism.Find(Moves.Cylinder)?.transform is not { } cylinder
            || BoundsOf(cylinder, crane) is not { } drum) return null;
        return new(crane, drum.Center with { Z = drum.Min.Z - 0.008f }, GripPose.Facing(new(0.30f, 0.70f, 0.62f), new(-0.95f, 0.1f, 0.3f)));
    }

    /// <summary>The vertex of a piece that lies farthest in a direction.</summary>
    private static Vector3 Outermost(Transform piece, Vector3 direction)
    {
        var best = -direction;
        foreach (var renderer in piece.sceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            if (renderer.mesh is not { } mesh) continue;
            var into = renderer.transform.localToWorld * piece.worldToLocal;
            foreach (ref readonly var vertex in mesh.Vertices)
                if (Vector3.Transform(vertex.Position, into) is var p && Vector3.Dot(p - best, direction) > 0) best = p;
        }
        return best;
    }

    /// <summary>Puts the web of the hand behind the grip, as close as still lets the thumb wrap the far side.</summary>
    /// <returns>Null if the gun has no pistol grip.</returns>
    private static GripPose? OnGrip(DistanceGrid gun, Vector3 hand)
    {
        if (!HasGrip(gun, hand)) return null;
        var back = hand - new Vector3(0, 0, 0.055f);
        while (back.Z < hand.Z && !gun.Overlaps(back - new Vector3(0, 0.03f, 0), 0.003f)) back.Z += 0.001f;
        GripPose? best = null;
        var min = 0.06f;
        for (var room = 0f; room < 0.025f && min > 0.02f; room += 0.006f)
        {
            var grasp = GripPose.Fit(gun, true, GripPose.Facing(new(0.2f, 0.14f, 0.95f), new(0.98f, 0.06f, -0.2f)), back - new Vector3(0, 0, room),
                new Vector3(-0.047f, -0.013f, 0.058f), Vector3.UnitX, 0.05f, 0.016f, 0);
            var miss = grasp.Reach(gun, true, 0, back + new Vector3(-0.022f, -0.010f, 0.050f), new Vector3(0, -0.1f, 1));
            if (miss < min) (min, best) = (miss, grasp);
        }
        return best;
    }

    /// <summary>Around the wrist of a stock that has no grip, with the thumb across its top.</summary>
    private static GripPose OnStock(DistanceGrid gun, Vector3 wrist)
    {
        var grasp = GripPose.Fit(gun, true, GripPose.Facing(new(0.05f, -0.22f, 0.97f), new(1, 0.05f, 0)), wrist, new Vector3(-0.028f, -0.013f, 0.070f),
            Vector3.UnitX, 0.05f, 0.016f);
        grasp.Reach(gun, true, 0, wrist + new Vector3(-0.022f, 0.012f, 0.010f));
        return grasp;
    }

    /// <summary>Lower down, with the thumb along the side.</summary>
    private static GripPose UnderStock(DistanceGrid gun, Vector3 wrist)
    {
        var grasp = GripPose.Fit(gun, true, GripPose.Facing(new(0, -0.10f, 1), new(0.94f, -0.32f, -0.04f)), wrist, new Vector3(-0.055f, -0.013f, 0.060f),
            Vector3.UnitX, 0.05f, 0.016f);
        grasp.Reach(gun, true, 0, wrist + new Vector3(0.026f, 0.004f, 0.050f), Vector3.UnitZ);
        return grasp;
    }

    /// <summary>Probes off centre, so that a lever isn't mistaken for a grip.</summary>
    private static bool HasGrip(DistanceGrid gun, Vector3 hand)
    {
        for (var z = -0.035f; z < 0.02f; z += 0.005f) if (gun.Overlaps(hand + new Vector3(0.012f, -0.060f, z), 0.004f)) return true;
        return false;
    }

    private static Bounds Around(Vector3 middle, float reach) => new(middle - new Vector3(reach), middle + new Vector3(reach));

    /// <summary>The bounds of a piece and its children.</summary>
    private static Bounds? BoundsOf(Transform piece, Transform frame)
    {
        Bounds? all = null;
        foreach (var renderer in piece.sceneObject.GetComponentsInChildren<MeshRenderer>())
            if (renderer.mesh is { } mesh) all = mesh.bounds.Transform(renderer.transform.localToWorld * frame.worldToLocal)
                is var own && all is { } known ? known.Including(own) : own;
        return all;
    }

    /// <summary>The support hand's position: at a comfortable reach under the fore-end, clear of the magazine and the bare barrel.</summary>
    private static Vector3 SupportPoint(Transform body, Vector3 hand, Vector3 muzzle, Transform? magazine, Transform? pump)
    {
        if (pump is not null && BoundsOf(pump, body) is { } grip) return grip.Center with { X = 0, Y = grip.Min.Y };
        var box = magazine is null ? null : BoundsOf(magazine, body);
        // A tube magazine needs no clearance.
        var min = MathF.Max(hand.Z + 0.15f, box is { } known && known.Size.Z < 0.16f ? known.Max.Z + 0.055f : 0);
        var max = MathF.Min(hand.Z + 0.29f, muzzle.Z - 0.048f);
        var grid = DistanceGrid.Of(body, body, new(new(-0.012f, -0.12f, MathF.Min(min - 0.03f, hand.Z + 0.08f)), new(0.012f, 0.03f, max + 0.06f)), magazine);
        for (var z = max; z > min; z -= 0.01f)
        {
            float low = Lowest(grid, z), high = Lowest(grid, z - 0.03f), ahead = MathF.Min(Lowest(grid, z + 0.025f), Lowest(grid, z + 0.05f));
            // The barrel is thin and lies high; a bipod hangs in the way.
            if (low < -0.013f && MathF.Abs(low - high) < 0.012f && ahead > low - 0.008f) return new(0, low, z);
        }
        // A short gun has nothing there but its barrel: then the hand lies below the front of its body.
        while (min > hand.Z + 0.10f && Lowest(grid, min + 0.03f) > -0.013f) min -= 0.01f;
        return new(0, MathF.Min(Lowest(grid, min), -0.015f), min);
    }

    private static float Lowest(DistanceGrid grid, float z)
    {
        for (var y = -0.11f; y < 0.03f; y += 0.002f) if (grid.Overlaps(new(0, y, z), 0.004f)) return y;
        return 0;
    }
}
