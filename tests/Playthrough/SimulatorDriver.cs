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

    /// <summary>Clicks a part, or drags it all the way and lets go.</summary>
    public bool Work(string part)
    {
        if (!Find(part)) return false;
        input.Press(at);
        Wait(3);
        bool done = Simulator.currentSimPart is not { interactionType: SIM_INTERACTION_TYPE.DRAG } held || Pull(part, held.triggerIfValueLarger ? 1 : 0);
        Release();
        return done;
    }

    /// <summary>Works every part of the gun once, from a side where it can be reached. The gun must be closed and fire afterwards.</summary>
    /// <returns>The failure, or null.</returns>
    public string? WorkAll()
    {
        var problems = new List<string>();
        foreach (GunSimulatorCollider part in Simulator.interactor.Parts.ToArray())
        {
            if (!Array.Exists(Sides, side => { Turn(side); return Work(part.label); })) { problems.Add($"{part.label} can't be worked"); continue; }
            Wait(80);
            if (part is { canRebound: true, amount: not 0 }) problems.Add($"{part.label} doesn't return");
        }
        Turn(0);
        int rounds = Simulator.shootingController.currentBulletCount;
        if (Simulator.interactor.Parts.Any(static part => part.label == "Trigger"))
        {
            if (!Array.Exists(Sides, side => { Turn(side); return Work("Trigger"); })) problems.Add("the trigger can't be reached");
            Wait(30);
            if (Simulator.shootingController.currentBulletCount >= rounds) problems.Add("the trigger is dead");
            Turn(0);
        }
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
        if (Simulator.currentSimPart?.label != part)
        {
            if (!Find(part)) return false;
            input.Press(at);
            frame();
        }
        if (Simulator.currentSimPart is not { } held) return false;
        for (int i = 0; i < LongestPull; i++)
        {
            float left = fraction - held.amount;
            if (MathF.Abs(left) < 0.04f) return true;
            Vector2 direction = held.TravelOnScreen(Simulator.simCam);
            if (direction.Length() < 1) direction = new(0, 1);
            at += Vector2.Normalize(direction) * Math.Clamp(left * MinTravelPixels, -StepPixels, StepPixels);
            input.MoveTo(at);
            frame();
            if (held is { triggerEventWhenMaxValReached: true, eventWasTriggered: true }) return true; // it has left the hand
        }
        return false;
    }

    /// <summary>Draws the action back as far as it goes, and keeps it in hand. A bow or a blade has none.</summary>
    /// <returns>What went wrong, or null.</returns>
    public string? HoldOpen()
    {
        string[] actions = ["Slide", "Pump", "Lever", "Charging handle", "Bolt", "Cylinder"];
        if (Simulator.interactor.Parts.FirstOrDefault(part => actions.Contains(part.label)) is not { } action) return null;
        if (action.label == "Cylinder" || !Find(action.label)) Turn(180); // a cylinder swings out to the left
        if (!Pull(action.label, 0.87f)) return $"\"{action.label}\" doesn't follow the drag";
        return Simulator.simGun!.bulletAnimObj is { activeInHierarchy: false } ? "No cartridge is on the bolt face" : null;
    }

    public void Release()
    {
        input.Release(at);
        frame();
    }

    private bool Find(string part)
    {
        if (Simulator.interactor.Parts.FirstOrDefault(known => known.label == part) is not { interactable: true } wanted) return false;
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
