using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Playthrough;

/// <summary>
/// Plays a range's targets with mouse and keys, within the limits of a <see cref="Skill"/>. It knows only what a ray from the eye reaches, and
/// fails when a run stalls or a target can't be seen.
/// </summary>
/// <param name="wrong">Goes for the targets that should be spared.</param>
internal sealed class TargetBot(ScriptedInput input, Action frame, Skill skill, int seed, bool wrong = false)
{
    private const float SwaySeconds = 0.3f, SightsSteady = 0.6f, SightsSeconds = 0.2f, RiseSeconds = 0.6f, MaxHiddenSeconds = 8, MaxBurstSeconds = 0.35f;
    private static readonly int Visible = ~(1 << GameLayers.PhysicsShell);
    private static readonly RaycastHit[] Hits = new RaycastHit[32];

    private readonly Random random = new(seed);
    /// <summary>When each standing target rose, and when it was last in view.</summary>
    private readonly Dictionary<ShootingRangeTarget, (float Risen, float Seen)> standing = [];
    private readonly HashSet<ShootingRangeTarget> counted = [];
    private ShootingRangeTarget? target;
    private Vector3? lastPoint;
    private Collider? lastZone;
    private Vector2 sway;
    private float lastStood = Time.time, readyAt, sightedAt, swaysUntil, pressedAt = float.MinValue;
    private bool pressing;

    public int Kills { get; private set; }

    private static ShootingRangeManager Manager => ShootingRangeManager.instance;
    private static FPSController Shooter => Manager.fpsController;
    private static Transform Eye => Shooter.fpsMainCam.transform;

    /// <summary>Plays until the time is up, the run ends or the condition holds. Returns the failure, or null.</summary>
    public string? Hunt(float seconds, Func<bool> done)
    {
        string? problem = null;
        bool began = false;
        for (float until = Time.time + seconds; Time.time < until && problem is null && !done(); frame())
        {
            if (Manager.currentShootingRange is not { } range) return "No range is open";
            bool live = !range.isTimed || Manager.isRunning;
            if (!live && (began || !Shooter.fpsCanvas.enabled)) break;
            if (!live) { lastStood = Time.time; continue; }
            began = true;
            problem = Survey(range);
            Play();
        }
        Trigger(false);
        frame();
        return problem;
    }

    private string? Survey(ShootingRangeObj range)
    {
        foreach (ShootingRangeTarget one in range.AllTargets)
        {
            if (!one.alive || !IsWanted(range, one)) { standing.Remove(one); continue; }
            if (counted.Add(one)) one.onDieEvent += () => Kills++;
            if (!standing.TryGetValue(one, out (float Risen, float Seen) times)) times = (Time.time, Time.time);
            if (Time.time - times.Seen > 1 && (ZoneOf(one) is not null || IsWanted(range, Owner(one.col)))) times.Seen = Time.time;
            standing[one] = times;
            if (range.isTimed && Time.time - times.Seen > MaxHiddenSeconds) return $"\"{one.carriage.name}\" at {one.carriage.position} stays hidden";
        }
        if (standing.Count > 0 || wrong) lastStood = Time.time;
        // A trials wave that has timed out is followed by a second pause.
        float pause = range.rangeType switch
        {
            ShootingRangeType.EVENT_2 => ShootingRangeManager.ReplacementSeconds, ShootingRangeType.RANGE_3 => 2 * range.nextWaveDownTime,
            _ => range.nextWaveDownTime,
        };
        return range.isTimed && Time.time - lastStood > pause + RiseSeconds ? $"No target has stood for {Time.time - lastStood:0.0} s" : null;
    }

    private bool IsWanted(ShootingRangeObj range, ShootingRangeTarget? one) => one is not null
        && (!range.isWeeklyEvent || range.rangeType == ShootingRangeType.EVENT_2 || Manager.IsScoringColorType(one.colorType) != wrong);

    /// <summary>The target that a ray towards a hit zone meets first.</summary>
    private static ShootingRangeTarget? Owner(Collider zone) => FirstHit(zone)?.GetComponent<RemoteCollider>()?.owner as ShootingRangeTarget;

    /// <summary>Loose debris hides nothing: a shot knocks it out of the way.</summary>
    private static Collider? FirstHit(Collider zone)
    {
        Vector3 to = zone.bounds.Center - Eye.position;
        int count = Physics.RaycastAll(Eye.position, Vector3.Normalize(to), to.Length(), Hits, Visible, TriggerQuery.Ignore);
        return Hits.Take(count).Where(static hit => hit.rigidbody is not { isKinematic: false }).OrderBy(static hit => hit.distance).FirstOrDefault().collider;
    }

    /// <summary>The hit zone to aim at, if any is in view.</summary>
    private Collider? ZoneOf(ShootingRangeTarget one)
    {
        Collider? head = one.headshotCol is { } zone && FirstHit(zone) == zone ? zone : null;
        if (head is not null && Radius(head) >= skill.HeadsFrom) return head;
        // A melon has several zones, and may turn another one to the player.
        return FirstHit(one.col) is { } body && body.GetComponent<RemoteCollider>()?.owner == one ? body : head;
    }

    private void Play()
    {
        bool thrown = GunTraits.Of(Shooter.equippedGun!.itemID).IsThrown;
        bool idle = standing.Count == 0 && Shooter.currentBulletCount * 2 < Shooter.magazineMaxBulletCount && skill.UsesSights;
        if (!Shooter.isReloading && !thrown && (Shooter.currentBulletCount == 0 || idle)) input.Key(KeyCode.R);
        else if (skill.UsesSights && !thrown && !Shooter.isReloading && !Shooter.isZooming)
        {
            input.Key(KeyCode.Q);
            sightedAt = Time.time + SightsSeconds;
        }

        if (target is null || !standing.ContainsKey(target) || ZoneOf(target) is null) Choose();
        if (target is null || Time.time < readyAt || ZoneOf(target) is not { } zone)
        {
            Trigger(false);
            return;
        }
        bool loaded = !Shooter.isReloading && Shooter.currentBulletCount > 0;
        float radii = Aim(zone) / Radius(zone);
        if (pressing) Trigger(Shooter.currentFiringMode == FIRING_MODE.AUTO && radii < skill.Tolerance * 1.5f && Time.time - pressedAt < MaxBurstSeconds);
        else Trigger(radii < skill.Tolerance && Time.time >= MathF.Max(pressedAt + skill.ClickSeconds, sightedAt) && loaded);
    }

    /// <summary>The visible target nearest to the crosshair.</summary>
    private void Choose()
    {
        target = standing.Keys.Where(one => ZoneOf(one) is not null).MinBy(static one => AnglesTo(one.col.bounds.Center).Length());
        if (target is not null) (readyAt, lastPoint) = (MathF.Max(standing[target].Risen + skill.Reaction, Time.time + skill.Reaction / 2), null);
    }

    /// <summary>Moves the mouse for one frame and returns the perceived aim error in degrees.</summary>
    private float Aim(Collider zone)
    {
        if (Time.time >= swaysUntil)
            (sway, swaysUntil) = (new Vector2(Gaussian(), Gaussian()) * skill.Sway * (Shooter.isZooming ? SightsSteady : 1), Time.time + SwaySeconds);
        Vector3 point = zone.bounds.Center, velocity = zone == lastZone && lastPoint is { } last ? (point - last) / Time.FrameLength : default;
        (lastPoint, lastZone) = (point, zone);
        velocity = new Vector3(velocity.X, 0, 0) * skill.Lead;
        point += velocity * (Vector3.Distance(point, Eye.position) / Shooter.equippedGun!.CalculateRangeStatForGameplay() + Time.FrameLength);

        Vector2 error = AnglesTo(point) + sway;
        Vector2 turn = error * (1 - MathF.Exp(-Time.FrameLength / skill.Lag)) + AnglesTo(point + velocity * Time.FrameLength) - AnglesTo(point);
        turn *= MathF.Min(1, skill.TurnSpeed * Time.FrameLength / MathF.Max(turn.Length(), 1e-6f));
        Input.Feed(new(RawInputKind.MouseMove, 0, default, turn / Shooter.degreesPerPixel));
        return error.Length();
    }

    private void Trigger(bool pressed)
    {
        if (pressed == pressing) return;
        pressing = pressed;
        if (pressed) { pressedAt = Time.time; input.Press(default); }
        else input.Release(default);
    }

    /// <summary>Degrees to the right and down, as the mouse moves.</summary>
    private static Vector2 AnglesTo(Vector3 point)
    {
        Vector3 local = Eye.InverseTransformPoint(point);
        return new Vector2(MathF.Atan2(local.X, local.Z), -MathF.Atan2(local.Y, MathF.Sqrt(local.X * local.X + local.Z * local.Z))) * Angles.ToDegrees;
    }

    private static float Radius(Collider zone) =>
        MathF.Min(zone.bounds.Size.X, zone.bounds.Size.Y) / 2 / Vector3.Distance(zone.bounds.Center, Eye.position) * Angles.ToDegrees;

    private float Gaussian() => MathF.Sqrt(-2 * MathF.Log(1 - random.NextSingle())) * MathF.Sin(MathF.Tau * random.NextSingle());
}
