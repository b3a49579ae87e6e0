using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Playthrough;

/// <summary>A scripted player with perfect aim that turns, walks, fires and reloads through real input.</summary>
internal sealed class PlayerDriver(ScriptedInput input, Action frame)
{
    /// <summary>Aim tolerance in degrees, and the timeout for reaching it in seconds.</summary>
    private const float AimTolerance = 0.12f, AimTimeout = 2.5f, PixelsPerDegree = 12;

    private static FPSController Shooter => ShootingRangeManager.instance.fpsController;

    /// <summary>The player's camera, on a range or on the proving ground.</summary>
    public static Transform Eye => Shooter.fpsMainCam.enabled ? Shooter.fpsMainCam.transform : Camera.main!.transform;

    public void Look(Vector2 pixels) => Input.Feed(new(RawInputKind.MouseMove, 0, default, pixels));

    /// <summary>Aims at a named object. False if it doesn't exist or the aim times out.</summary>
    public bool AimAt(string name) => Find(name) is { } thing && Track(() => (thing.FindDeep("Head") ?? thing.FindDeep("Body"))?.position
        ?? thing.GetComponent<EasterEggBarrel>()?.GetComponent<Collider>()!.bounds.Center ?? thing.position);

    /// <summary>Spawns new sets of breakables until a named object appears.</summary>
    public bool Seek(string name)
    {
        for (int i = 0; i < 60 && Find(name) is null; i++)
        {
            input.Key(KeyCode.N);
            for (int wait = 0; wait < 12; wait++) frame();
        }
        return Find(name) is not null;
    }

    public static bool Exists(string name) => Find(name) is not null;

    private static Transform? Find(string name) => World.RootObjects.Select(top => Find(top.transform, name)).FirstOrDefault(static found => found is not null);
    private static Transform? Find(Transform node, string name)
    {
        if (!node.sceneObject.activeSelf) return null;
        if (node.name == name) return node;
        foreach (Transform child in node.Children) if (Find(child, name) is { } found) return found;
        return null;
    }

    private bool Track(Func<Vector3> position, float timeout = AimTimeout)
    {
        for (float spent = 0; spent < timeout; spent += Time.FrameLength)
        {
            Transform eye = Eye;
            Vector3 direction = eye.InverseTransformPoint(position());
            var miss = new Vector2(MathF.Atan2(direction.X, direction.Z),
                -MathF.Atan2(direction.Y, MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z))) * Angles.ToDegrees;
            if (miss.Length() < AimTolerance) return true;
            Look(miss * PixelsPerDegree);
            frame();
        }
        return false;
    }

    /// <summary>Walks straight to a position. False on timeout, when something blocks the path.</summary>
    public bool WalkTo(Vector2 position, float near = 0.5f)
    {
        const float timeout = 25;
        input.KeyDown(KeyCode.W);
        try
        {
            for (float spent = 0; spent < timeout; spent += Time.FrameLength)
            {
                Vector3 eye = Eye.position, direction = Eye.InverseTransformDirection(new Vector3(position.X - eye.X, 0, position.Y - eye.Z));
                if (MathF.Sqrt((position.X - eye.X) * (position.X - eye.X) + (position.Y - eye.Z) * (position.Y - eye.Z)) < near) return true;
                Look(new Vector2(Math.Clamp(MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees, -8, 8) * PixelsPerDegree, 0));
                frame();
            }
            return false;
        }
        finally { input.KeyUp(KeyCode.W); }
    }

    /// <summary>Takes screenshots of a proving ground opponent from the side at an interval, until shortly after it dies.</summary>
    /// <param name="fights">Whether the player shoots meanwhile.</param>
    public void Spectate(int which, float seconds, float step, bool fights, Action<int> capture)
    {
        AICharacterHealth seen = Enemies[which - 1];
        using var witness = new SpectatorCamera(Camera.main!);
        for (int i = 1, fallen = 0; (i - 1) * step < seconds && fallen < 3; i++)
        {
            if (fights) Skirmish(step); else for (float until = Time.time + step; Time.time < until;) frame();
            witness.Follow(seen.transform);
            capture(i);
            if (!seen.IsAlive()) fallen++;
        }
    }

    /// <summary>Takes one screenshot of a character from the side, or eight over so many seconds.</summary>
    public bool SpectateByName(string name, float seconds, Action<int> capture)
    {
        if (Find(name) is not { } seen) return false;
        using var witness = new SpectatorCamera(Camera.main!);
        for (int i = seconds > 0 ? 1 : 0; i <= (seconds > 0 ? 8 : 0); i++)
        {
            for (float until = Time.time + seconds / 8; Time.time < until;) frame();
            witness.Follow(seen);
            capture(i);
        }
        return true;
    }

    private static List<AICharacterHealth> Enemies =>
        SceneObject.FindAll<AICharacterHealth>().FindAll(static one => one.sceneObject.layer == Layers.Find(LNC.AIEnemy));

    /// <summary>Fights the nearest visible opponents on the proving ground, for so many seconds or until all are dead.</summary>
    /// <returns>Whether all are dead.</returns>
    public bool Skirmish(float seconds)
    {
        const int right = 1;
        List<AICharacterHealth> foes = Enemies;
        for (float until = Time.time + seconds; Time.time < until;)
        {
            if (foes.TrueForAll(static foe => !foe.IsAlive())) return true;
            AICharacterHealth? next = foes.Where(static foe => foe.IsAlive() && IsOpen(Chest(foe)))
                .MinBy(static foe => Vector3.Distance(foe.transform.position, Eye.position));
            if (next is null) { frame(); continue; }
            input.Press(default, right);
            Track(() => Chest(next), 0.5f);
            input.Press(default);
            for (int i = 0; i < 10; i++) { Track(() => Chest(next), 0); frame(); }
            input.Release(default);
            input.Release(default, right);
            if (GunIsEmpty()) input.Key(KeyCode.R);
            frame();
        }
        return false;

        static Vector3 Chest(AICharacterHealth foe) => foe.transform.FindDeep("Chest")!.position + new Vector3(0, 0.1f, 0);
        static bool IsOpen(Vector3 position) => !Physics.Linecast(Eye.position, position, 1, TriggerQuery.Ignore);
        static bool GunIsEmpty() => SceneObject.FindAll<WeaponReloadSystem>().Exists(static load => load.GetAmmoCount() == 0);
    }

    public static Vector2? PositionOf(string name) => Find(name) is { } thing ? new(thing.position.X, thing.position.Z) : null;

    /// <summary>Empties the magazine and reloads. Returns the failure, or null.</summary>
    public string? EmptyAndReload()
    {
        string gun = Shooter.equippedGun!.displayName;
        int full = Shooter.magazineMaxBulletCount;
        // A blade is back in the hand as soon as it has left.
        bool thrown = !Shooter.reloadButton.sceneObject.activeSelf;
        int throws = 0;
        void Count(PhysicsBullet blade) => throws++;
        Shooter.OnFireBulletCallback += Count;
        if (!Until(30, () => thrown ? throws > 2 : Shooter.currentBulletCount == 0, press: true))
            return $"The {gun} still has {Shooter.currentBulletCount} of {full}";
        Shooter.OnFireBulletCallback -= Count;
        if (thrown) return null;
        input.Key(KeyCode.R); // also while the action still cycles
        float began = Time.time, clip = Shooter.equippedGun.reloadClip?.length ?? 0;
        if (!Until(15, () => Shooter.currentBulletCount == full, press: false)) return $"The {gun} was loaded with {Shooter.currentBulletCount} of {full}";
        if (Time.time - began < clip) return $"The {gun} was full after {Time.time - began:0.00} s, before its reload of {clip:0.00} s had ended";
        return Until(3, static () => !Shooter.isReloading, press: false) ? null : $"The {gun}'s reload does not end";
    }

    private bool Until(float seconds, Func<bool> done, bool press)
    {
        for (float until = Time.time + seconds; Time.time < until && !done();)
        {
            if (press) input.Press(default);
            for (int i = 0; i < 6 && !done(); i++) frame();
            if (press && Shooter.currentFiringMode != FIRING_MODE.AUTO) input.Release(default);
            frame();
        }
        input.Release(default);
        frame();
        return done();
    }

    /// <summary>Fires short bursts at the duel opponent, for so many seconds or until the duel ends.</summary>
    /// <returns>Whether the opponent was hurt, or the duel is over.</returns>
    public bool Fight(float seconds)
    {
        bool hurt = false;
        for (float until = Time.time + seconds; Time.time < until && !ShootingRangeManager.instance.duelResultUI.activeSelf;)
        {
            if (ShootingRangeManager.instance.opponent is not { isAlive: true } rival || !Shooter.fpsCanvas.enabled || !Shooter.controls.canShoot)
            {
                frame();
                continue;
            }
            if (Shooter.isReloading || Shooter.currentBulletCount == 0)
            {
                if (!Shooter.isReloading) input.Key(KeyCode.R);
                frame();
                continue;
            }
            Track(() => rival.transform.position + new Vector3(0, 1.3f, 0));
            input.Press(default);
            for (int i = 0; i < 14; i++) frame();
            input.Release(default);
            for (int i = 0; i < 12; i++) frame();
            hurt |= rival.healthPoints < GameTables.Shipped.Duels.Bot.MaxHealthPoints;
        }
        return hurt || ShootingRangeManager.instance.duelResultUI.activeSelf;
    }

    /// <summary>Takes eight close screenshots of the duel opponent as it walks, waits, fires and falls.</summary>
    public string? Watch(Action<int> capture)
    {
        if (ShootingRangeManager.instance.opponent is not { } rival) return "There is no opponent";
        using var witness = new SpectatorCamera(Shooter.fpsMainCam);
        int taken = 0;
        void Take()
        {
            witness.StandBeside(rival.transform);
            capture(++taken);
        }
        void Pass(float seconds) { for (float until = Time.time + seconds; Time.time < until;) frame(); }
        bool Await(string state)
        {
            // Keeps the player alive, or the round would end.
            for (float until = Time.time + 60; Time.time < until && rival.currentState != state; frame()) Shooter.pvpPlayerData.Restore();
            return rival.currentState == state;
        }
        if (!Await("Walk")) return "The opponent doesn't walk";
        Pass(0.8f); Take();
        Pass(0.4f); Take();
        if (!Await("Idle")) return "The opponent doesn't pause";
        Pass(0.4f); Take();
        if (!Await("Shoot")) return "The opponent doesn't fire";
        Pass(0.3f); Take();
        Pass(0.5f); Take();
        for (float until = Time.time + 40; rival.isAlive && Time.time < until;)
        {
            if (Shooter.currentBulletCount == 0) input.Key(KeyCode.R);
            Track(() => rival.transform.position + new Vector3(0, 1.3f, 0));
            input.Press(default);
            for (int i = 0; i < 14 && rival.isAlive; i++) frame();
            input.Release(default);
            frame();
        }
        Pass(0.15f); Take();
        Pass(0.3f); Take();
        Pass(0.9f); Take();
        return null;
    }
}
