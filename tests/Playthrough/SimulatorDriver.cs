using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Playthrough;

/// <summary>Operates the simulator gun's parts with the mouse, finding each by hovering as a player would.</summary>
internal sealed class SimulatorDriver(ScriptedInput input, Action frame)
{
    private const int Tries = 60, StepPixels = 8, LongestPull = 220, MinTravelPixels = 90;
    private Vector2 at;

    private static GunSimulatorManager Simulator => GunSimulatorManager.instance;

    /// <summary>Clicks a part, which plays its action.</summary>
    public bool Tap(string part)
    {
        if (!Find(part)) return false;
        input.Press(at);
        Wait(3);
        Release();
        return true;
    }

    /// <summary>Operates every part of the gun once, from a side where it can be reached.</summary>
    /// <returns>The failure, or null.</returns>
    public string? TapAll()
    {
        var problems = new List<string>();
        foreach (string part in Simulator.interactor.Parts.Select(static part => part.name).ToArray())
        {
            // Some parts are reachable only while another is open.
            if (Simulator.interactor.Parts.First(known => known.name == part) is { isInteractable: false }) continue;
            bool found = false;
            foreach (float side in Sides)
            {
                Turn(side);
                if (found = Tap(part)) break;
            }
            if (!found) { problems.Add($"{part} can't be reached"); continue; }
            Wait(80);
            if (!Simulator.simGun!.simulator.isClosed && Tap(part)) Wait(80);
            if (!Simulator.simGun.simulator.isClosed) problems.Add($"{part} leaves the gun open");
        }
        // Without a release button, the magazine was pulled out by hand.
        if (Simulator.simGun!.simulator.magazineIsOut && Tap("Magazine")) Wait(60);
        if (Simulator.simGun.simulator.magazineIsOut) problems.Add("the magazine stays out");
        Turn(0);
        return problems.Count == 0 ? null : string.Join(", ", problems);
    }
    private static readonly float[] Sides = [0, 180, 40, -40, 140, 220];

    /// <summary>Orbits the camera to a yaw by dragging.</summary>
    public void Turn(float yaw)
    {
        at = new(Screen.width * 0.3f, Screen.height * 0.88f);
        input.Press(at);
        for (int i = 0; i < 400; i++)
        {
            float left = (yaw - Simulator.simCam.transform.localEulerAngles.Y + 540) % 360 - 180;
            if (MathF.Abs(left) < 1.5f) break;
            at.X += Math.Clamp(left, -12, 12);
            input.MoveTo(at);
            frame();
        }
        Wait(6);
        Release();
        Wait(2);
    }

    /// <summary>Drags a part over a fraction of its travel and keeps holding it.</summary>
    public bool Pull(string part, float fraction)
    {
        if (Simulator.currentSimPart?.name != part)
        {
            if (!Find(part)) return false;
            input.Press(at);
            frame();
        }
        if (Simulator.currentSimPart is not { } held) return false;
        for (int i = 0; i < LongestPull; i++)
        {
            GunSimulatorCollider moving = held.then is not null && (held.then.amount > 0.05f || held.amount > 0.95f && fraction > 1) ? held.then : held;
            float left = (moving == held ? fraction : fraction - 1) - moving.amount;
            if (MathF.Abs(left) < 0.04f) return true;
            Vector2 direction = moving.TravelOnScreen(Simulator.simCam);
            if (direction.Length() < 1) direction = new(0, 1);
            at += Vector2.Normalize(direction) * Math.Clamp(left * MinTravelPixels, -StepPixels, StepPixels);
            input.MoveTo(at);
            frame();
            if (Simulator.currentSimPart is null) return false;
        }
        return false;
    }

    /// <summary>Draws the action back to just before it ejects, and keeps it in hand. A revolver is swung out; a bow or a blade has none.</summary>
    /// <returns>What went wrong, or null.</returns>
    public string? HoldOpen()
    {
        if (Simulator.simGun!.simulator is Game.Guns.GunSimulator_Revolver revolver)
        {
            Turn(180);
            Tap("Cylinder release");
            Wait(30);
            return revolver.isSwungOut ? null : "The cylinder stays closed";
        }
        if (Simulator.interactor.Parts.FirstOrDefault(static part => part.opensAction) is not { } action) return null;
        if (!Find(action.name)) Turn(180);
        if (!Pull(action.name, action.then is null ? 0.87f : 1.87f)) return $"\"{action.name}\" doesn't follow the drag";
        return Simulator.simGun.bulletAnimObj is { activeInHierarchy: false } ? "No cartridge is on the bolt face" : null;
    }

    public void Release()
    {
        input.Release(at);
        frame();
    }

    private bool Find(string part)
    {
        if (Simulator.interactor.Parts.FirstOrDefault(known => known.name == part) is not { isInteractable: true } wanted) return false;
        Vector3[] points = [.. Simulator.simGun!.mechanism.RenderersOf(wanted.move).SelectMany(SampleVertices)];
        for (int i = 0; i < Tries && points.Length > 0; i++)
        {
            Vector3 seen = Simulator.simCam.WorldToScreen(points[i * 7919 % points.Length]);
            at = new(seen.X, seen.Y);
            input.MoveTo(at);
            Wait(2);
            if (Simulator.interactor.hovered == wanted) return true;
        }
        return false;
    }

    private static IEnumerable<Vector3> SampleVertices(MeshRenderer shape)
    {
        Matrix4x4 localToWorld = shape.transform.localToWorld;
        int count = shape.mesh!.Vertices.Length;
        for (int i = 0; i < 40; i++) yield return Vector3.Transform(shape.mesh.Vertices[i * 9973 % count].Position, localToWorld);
    }

    private void Wait(int frames) { for (int i = 0; i < frames; i++) frame(); }
}
