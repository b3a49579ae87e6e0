/*
 * Plays the proving ground through simulated input and watches the rules of the game. Run repeats
 * rounds of one Visit and 25 random Acts, and calls Escape when a round ends near where it began.
 * Time passes mostly through Wait, which runs Check after each frame; a broken rule is thrown as a
 * Violation, which Run turns into its result. Damage is judged in a callback, Explain, from the
 * recent state that Check and the other callbacks record. FaceEachOpponent is a separate test that
 * advances frames without Check.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Playthrough;

/// <summary>
/// Seeded random play on the proving ground. After every frame: no damage without a cause, the dead respawn, the player is inside the ground, and
/// no weapon is lost or doubled. Now and then: the player isn't stuck.
/// </summary>
internal sealed class GroundSoak(ScriptedInput input, Action frame, int seed)
{
    /// <summary>
    /// Limit lies half a unit beyond the edge, so that touching the boundary doesn't count as
    /// leaving.
    /// </summary>
    private const float PixelsPerDegree = 12, Limit = ProvingGround.Edge + 0.5f;
    /// <summary>
    /// Act presses and releases these independently, so several can be down at once and stay down
    /// across acts until ReleaseAll.
    /// </summary>
    private static readonly KeyCode[] Held = [KeyCode.W, KeyCode.A, KeyCode.S, KeyCode.D, KeyCode.LeftShift, KeyCode.LeftControl, KeyCode.LeftAlt, KeyCode.E];
    /// <summary>
    /// Repeated entries weight the choice: Space comes up in 3 of 17 taps.
    /// </summary>
    private static readonly KeyCode[] Tapped = [KeyCode.Space, KeyCode.Space, KeyCode.Space, KeyCode.R, KeyCode.B, KeyCode.H, KeyCode.G, KeyCode.F, KeyCode.V,
        KeyCode.C, KeyCode.T, KeyCode.Digit1, KeyCode.Digit2, KeyCode.Digit3, KeyCode.Digit4, KeyCode.Digit5, KeyCode.Tab];

    private sealed class Violation(string what) : Exception(what);

    private readonly Random random = new(seed);
    /// <summary>
    /// The fields search the scene at construction, so it must already be loaded and hold exactly
    /// one FPHealth.
    /// </summary>
    private readonly FPHealth player = SceneObject.FindAll<FPHealth>().Single();
    private readonly List<InventorySystem> inventories =
        [.. World.RootObjects.Select(static top => top.GetComponent<InventorySystem>()).OfType<InventorySystem>()];
    /// <summary>
    /// The player's height in the last 90 checked frames, from which Explain recognizes a fall.
    /// </summary>
    private readonly Queue<float> heights = new();
    /// <summary>
    /// The weapons present when Run starts; CheckWeapons expects each of them to exist exactly once
    /// from then on.
    /// </summary>
    private InventoryItem[] weapons = [];
    /// <summary>
    /// Negative infinity means that no shot was fired yet, so none can pass for a recent one.
    /// </summary>
    private float lastShotAt = float.NegativeInfinity, lastHitAt, aliveAt = Time.time;
    /// <summary>
    /// Set by Explain and thrown by the next Check, so the exception rises from the test's own loop
    /// and not from inside the game's damage callback.
    /// </summary>
    private string? unexplained;
    private int frames, hits, deaths, drops;

    private Vector3 Position => player.transform.position;
    private InventorySystem Hands => player.GetComponent<InventorySystem>()!;

    /// <returns>The invariant that broke, or null.</returns>
    public string? Run(float minutes)
    {
        weapons = [.. Weapons()];
        // Kept in variables because the finally block must unsubscribe the same delegates.
        Action fired = () => lastShotAt = Time.time;
        Action<InventoryItem> dropped = _ => drops++;
        List<Gunner> gunners = SceneObject.FindAll<Gunner>();
        gunners.ForEach(gunner => gunner.Fired += fired);
        player.OnTakeDamageCallback += Explain;
        Hands.OnTossItemCallback += dropped;
        try
        {
            // The time is looked at only between rounds, so the last round may run past the end.
            for (float end = Time.time + minutes * 60; Time.time < end;)
            {
                Vector3 before = Position;
                Visit();
                for (int i = 0; i < 25; i++) Act();
                ReleaseAll();
                // Ending close to the start isn't a failure in itself, since the player may have
                // come back. Escape decides whether the player can still move.
                if (Vector3.Distance(before, Position) < 1) Escape();
            }
            Console.WriteLine($"{player.name}: {minutes} minutes, {hits} hits taken, {deaths} deaths, {drops} items dropped");
            return null;
        }
        catch (Violation broken) { return $"{broken.Message}: {player.name} at {Position}, health {player.health}, {Time.time:0.0} s"; }
        finally
        {
            gunners.ForEach(gunner => gunner.Fired -= fired);
            player.OnTakeDamageCallback -= Explain;
            Hands.OnTossItemCallback -= dropped;
        }
    }

    /// <summary>Puts the player in the open in front of each hostile NPC in turn, and expects damage.</summary>
    /// <returns>The failure, or null.</returns>
    public string? FaceEachOpponent()
    {
        List<AIController> all = SceneObject.FindAll<AIController>();
        Vector3 home = Position;
        // With all controllers asleep, only the one woken below should do damage.
        all.ForEach(static controller => controller.Sleep(true));
        foreach (AIController controller in all.Where(static controller =>
            controller.GetBehaviours().Any(static behaviour => behaviour is AIShootingBehaviour or AIMeleeCombatBehaviour)))
        {
            Vector3 at = controller.transform.position;
            // Tries 24 directions, 15 degrees apart, at 7 units from the opponent, and takes the
            // first that is open and in its line of sight. First throws if there is none.
            player.transform.position = Enumerable.Range(0, 24)
                .Select(turn => OnGround(at + Vector3.Transform(controller.transform.forward * 7, Angles.ToRotation(0, turn * 15, 0))))
                .First(position => IsOpen(position) && !Physics.Linecast(at + Vector3.UnitY * 1.4f, position + Vector3.UnitY * 0.2f, 1, TriggerQuery.Ignore));
            controller.Sleep(false);
            controller.GetComponent<AICharacterHealth>()!.TakeDamage(1);
            for (float end = Time.time + 0.5f; Time.time < end;) frame(); // lets the previous opponent's bullets land
            // Health is refilled only after that wait, so that earlier damage isn't credited to
            // this opponent.
            player.SetHealth(player.maxHealth);
            // Stops at the first loss of health, or after 10 seconds without one, which leaves a
            // damage of 0 and fails below.
            for (float end = Time.time + 10; Time.time < end && player.health == player.maxHealth;) frame();
            float damage = player.maxHealth - player.health;
            if (damage is <= 0 or > 30) return $"{controller.name} at {at} does {damage} damage to {player.name} at {Position}";
            controller.Sleep(true);
        }
        player.transform.position = home;
        all.ForEach(static controller => controller.Sleep(false));
        return null;

        // The sphere's lowest point is 0.2 above the position, so level ground under it doesn't
        // count as an obstacle.
        static bool IsOpen(Vector3 position) => MathF.Max(MathF.Abs(position.X), MathF.Abs(position.Z)) < Limit - 1
            && !Physics.CheckSphere(position + Vector3.UnitY, 0.8f, 1, TriggerQuery.Ignore);
    }

    private static Vector3 OnGround(Vector3 position) => position with { Y = ProvingGround.Height(position.X, position.Z) + 0.1f };

    private void Act()
    {
        // Of 20 draws, 5 hold or let go a key, 8 tap one, 2 press a mouse button, 1 releases all
        // buttons, 1 turns the wheel, 2 look around, and the last cycles the starts one time in
        // four, so once in 80 acts on average.
        switch (random.Next(20))
        {
            case < 5: if (random.Next(2) == 0) input.KeyDown(Pick(Held)); else input.KeyUp(Pick(Held)); break;
            case < 13: input.Key(Pick(Tapped)); break;
            case < 15: input.Press(default, random.Next(3)); break;
            case < 16: for (int button = 0; button < 3; button++) input.Release(default, button); break;
            case < 17: input.Wheel(default, random.Next(2) * 2 - 1); break;
            case < 19: Turn(random.Next(-120, 120), random.Next(-60, 60)); break;
            default: if (random.Next(4) == 0) CycleStarts(); break;
        }
        // The product of two random numbers favours short waits: it averages a quarter of a second
        // and stays below one second.
        Wait(random.NextSingle() * random.NextSingle());
    }

    /// <summary>Runs to a pick-up, a crate, the ladder or the fence, and tries to use it.</summary>
    private void Visit()
    {
        // One coordinate lies on the fence at -36 or 36, and the other anywhere along it.
        float along = random.Next(-36, 36), edge = random.Next(2) * 72 - 36;
        // Half of the visits go to a pick-up, one in eight each to a crate and to the ladder, and
        // a quarter to the fence. Pick needs a choice, so the ground must hold at least one
        // pick-up and one crate.
        Vector3 goal = random.Next(8) switch
        {
            < 4 => Pick([.. SceneObject.FindAll<LootObject>()]).GetComponent<Collider>()!.bounds.Center,
            4 => Pick([.. SceneObject.FindAll<GrabJoint>()]).transform.position,
            5 => SceneObject.FindAll<InteractiveLadder>()[0].transform.position + Vector3.UnitY,
            _ => OnGround(random.Next(2) == 0 ? new(along, 0, edge) : new(edge, 0, along)),
        };
        var path = new NavMeshPath();
        NavMeshVolume.FindPath(Position, goal - Vector3.UnitY * 0.8f, path, maxDistance: 5);
        input.KeyDown(KeyCode.W);
        input.KeyDown(KeyCode.LeftShift);
        // Each corner has a time limit of half a second plus a second per 4 units, so 3 seconds
        // for 10 units. A blocked player thus gives up on a corner instead of running at it
        // forever. Without corners the player doesn't run at all.
        foreach (Vector3 corner in path.corners)
            for (float end = Time.time + 0.5f + Vector3.Distance(Position, corner) / 4; Time.time < end && Flat(corner - Position) > 0.5f;)
                Face(corner + Vector3.UnitY * 1.6f);
        ReleaseAll();
        // Each call closes 30% of the remaining angle, so after 20 calls less than a thousandth of
        // it is left.
        for (int i = 0; i < 20; i++) Face(goal);
        input.Key(KeyCode.F);
        input.KeyDown(KeyCode.E);
        Wait(0.55f); // a swap has begun, and the next keys may cut it short
        input.KeyUp(KeyCode.E);
        // Half of the time the random acts begin while walking forward.
        if (random.Next(2) == 0) input.KeyDown(KeyCode.W);
    }

    /// <summary>
    /// Opens the pause page, taps "Other Start" four times and then "Resume". It calls frame
    /// directly and not Wait, because Check reports a violation whenever Time.deltaTime is 0.
    /// </summary>
    private void CycleStarts()
    {
        ReleaseAll();
        input.Key(KeyCode.Escape);
        for (int taps = 0, tries = 0; taps < 5; tries++)
        {
            // The limit is for all five taps together, one try per frame.
            if (tries > 600) throw new Violation("The pause page doesn't answer");
            frame();
            if (input.Tap(taps < 4 ? "Other Start" : "Resume")) taps++;
        }
        frame();
    }

    /// <summary>
    /// Jumps and walks for about a second in one direction after another, 45 degrees apart. 24
    /// failed attempts make three full circles, and only then is the player stuck.
    /// </summary>
    private void Escape()
    {
        Vector3 from = Position;
        input.KeyDown(KeyCode.W);
        for (int attempt = 0; Vector3.Distance(from, Position) < 1; attempt++)
        {
            if (attempt == 24) throw new Violation("Stuck");
            Turn(45, 0);
            input.Key(KeyCode.Space);
            Wait(1);
        }
        input.KeyUp(KeyCode.W);
    }

    private void ReleaseAll()
    {
        foreach (KeyCode key in Held) input.KeyUp(key);
        for (int button = 0; button < 3; button++) input.Release(default, button);
    }

    private void Face(Vector3 point)
    {
        // In camera space X points right, Y up and Z ahead, so the two angles are how far the view
        // is off. Turning by only 30% a frame approaches the point smoothly: 40 degrees off
        // becomes 28, then 19.6.
        Vector3 direction = Camera.main!.transform.InverseTransformPoint(point);
        Turn(MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees * 0.3f, -MathF.Atan2(direction.Y, Flat(direction)) * Angles.ToDegrees * 0.3f);
        Wait(0);
    }

    /// <summary>
    /// Angles are in degrees, positive to the right and downwards, and are fed as mouse movement:
    /// 30 degrees make 360 pixels.
    /// </summary>
    private static void Turn(float right, float down) => Input.Feed(new(RawInputKind.MouseMove, 0, default, new Vector2(right, down) * PixelsPerDegree));
    private static float Flat(Vector3 direction) => new Vector2(direction.X, direction.Z).Length();
    private T Pick<T>(T[] choices) => choices[random.Next(choices.Length)];

    private void Wait(float seconds)
    {
        // Counts down to 0 inclusive, so even a wait of zero seconds plays and checks one frame.
        for (int left = (int)(seconds / Time.FrameLength); left >= 0; left--)
        {
            frame();
            Check();
        }
    }

    private void Check()
    {
        if (Time.deltaTime == 0) throw new Violation("Time stands still");
        if (unexplained is not null) throw new Violation(unexplained);
        // Remembers the last moment alive; for the dead, the respawn delay plus half a second is
        // measured from it.
        if (player.IsAlive()) aliveAt = Time.time;
        // Every hit on the dead starts the countdown anew.
        else if (Time.time - MathF.Max(aliveAt, lastHitAt) > player.characterRespawnEvent!.delay + 0.5f) throw new Violation("No respawn");
        if (IsOutside(Position)) throw new Violation("Outside the ground");
        heights.Enqueue(Position.Y);
        if (heights.Count > 90) heights.Dequeue();
        // Weapons are compared every tenth frame at most, and not while the hands are busy, when
        // an item may be between two places.
        if (++frames % 10 == 0 && !Hands.IsBusy) CheckWeapons();
    }

    private void CheckWeapons()
    {
        List<InventoryItem> now = [.. Weapons()];
        // A count of 0 means lost, and 2 or more doubled. Weapons that weren't there at the start
        // aren't looked at.
        foreach (InventoryItem weapon in weapons)
            if (now.Count(other => other == weapon) is not 1 and var count) throw new Violation($"The {weapon.itemName} exists {count} times");
        // Each visible model in the hands must belong to the equipped item, and that item must
        // still be in the inventory.
        foreach (Transform held in Hands.container.Children)
            if (held.sceneObject.activeSelf && held.GetComponent<EquippableObjectIdentifier>()!.item is var item
                && (item != Hands.equippedItem || !Hands.Items.Contains(item)))
                throw new Violation($"The {item.itemName} is in the hands but in no slot");
    }

    /// <summary>Carried or within reach. Grenades are used up, and so not counted.</summary>
    private IEnumerable<InventoryItem> Weapons() => inventories.SelectMany(static inventory => inventory.Items)
        .Concat(SceneObject.FindAll<LootWeapon>().Where(static loot => !IsOutside(loot.transform.position)).Select(static loot => loot.item))
        .Where(static item => item.itemName != "GRENADE");

    /// <summary>
    /// There is no limit upwards. Weapons uses this too, so a weapon lying outside counts as lost.
    /// </summary>
    private static bool IsOutside(Vector3 position) =>
        MathF.Max(MathF.Abs(position.X), MathF.Abs(position.Z)) > Limit || position.Y < ProvingGround.Height(position.X, position.Z) - 0.6f;

    private void Explain(float damage)
    {
        hits++;
        // Check refreshes aliveAt while the player lives, so only a hit within two frames of that
        // counts as a death; later hits on the dead don't.
        if (!player.IsAlive() && aliveAt >= Time.time - 2 * Time.FrameLength) deaths++;
        lastHitAt = Time.time;
        bool aimedAt = SceneObject.FindAll<AIController>().Exists(static controller =>
            (controller.activeBehaviour as AIShootingBehaviour)?.GetTarget() is not null);
        // One plausible cause is enough. A shot needs small damage and either an NPC with a target
        // or a shot in the last 2 seconds; a fall needs a drop of more than 2 units within the
        // remembered heights; a punch needs the boxer within 3 units, and a blast a grenade within
        // 12.
        bool shot = damage < 10 && (aimedAt || Time.time - lastShotAt < 2), fell = heights.Count > 0 && heights.Max() - Position.Y > 2,
            punched = damage < 15 && SceneObject.Find("Boxer") is { } boxer && Vector3.Distance(boxer.transform.position, Position) < 3,
            blown = SceneObject.FindAll<PhysicsGrenade>().Exists(grenade => Vector3.Distance(grenade.transform.position, Position) < 12);
        if (!shot && !fell && !punched && !blown) unexplained = $"{damage} damage without a cause";
    }
}
