using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Targets;

/// <summary>A watermelon target: each hit knocks off the nearest fragments, and the last one bursts the rest.</summary>
public sealed class MelonTarget : HitPieces
{
    public const string Address = "Targets/Melon";
    /// <summary>Oversized: a real melon is too small a target at the far end of the yard.</summary>
    private const float Size = 1.4f;
    private const float PieceSpeed = 4.5f, BurstSpeed = 6, Upwards = 0.5f;

    public FractureParent melon = null!;
    [NotCloned] private (Rigidbody Body, Vector3 Place)[] pieces = [];
    [NotCloned] private readonly List<Rigidbody> whole = [];

    public static void Register() => Assets.RegisterTemplate(Address, () =>
    {
        SceneObject made = Assets.Instantiate(Breakables.Melon);
        made.transform.localScale = new(Size);
        made.AddComponent<MelonTarget>().melon = made.GetComponent<FractureParent>()!;
        return made;
    });

    public override int Count => GameTables.Shipped.WeeklyEvents.Scoring.MelonPieces;

    // The intact hull stays the hitbox however much is gone, so that every hit registers.
    public override void Attach(ShootingRangeTarget target)
    {
        Log.Info($"Initializing {melon.name}");
        melon.whole.AddComponent<RemoteCollider>().owner = target;
        pieces = [.. melon.pieces.GetComponentsInChildren<Rigidbody>(includeInactive: true).Select(body => (body, body.transform.localPosition))];
    }

    public override void Restore()
    {
        Show(whole: true);
        whole.Clear();
        foreach ((Rigidbody body, Vector3 position) in pieces)
        {
            Hang(body, true);
            body.transform.SetLocalPose(position, Quaternion.Identity);
            whole.Add(body);
        }
        transform.Rotate(new(0, Rng.Range(0f, 360), 0));
    }

    public override void KnockOff(Vector3 at, Vector3 direction)
    {
        Show(whole: false);
        int share = pieces.Length / Count;
        bool last = whole.Count < 2 * share;
        whole.Sort((a, b) => Vector3.DistanceSquared(a.worldCenterOfMass, at).CompareTo(Vector3.DistanceSquared(b.worldCenterOfMass, at)));
        foreach (Rigidbody piece in whole.Take(last ? whole.Count : share))
        {
            Log.Info($"[ReceiveDamage] Match found. Disabling melon piece '{piece.name}'");
            Hang(piece, false);
            // Fragments fly towards the shooter as well as away.
            Vector3 outward = Vector3.Normalize(piece.worldCenterOfMass - transform.position - Vector3.UnitY * 0.08f + Rng.InsideUnitSphere * 0.05f);
            piece.AddForce((outward + direction * Rng.Range(-0.4f, 0.8f) + Vector3.UnitY * Upwards) * (last ? BurstSpeed : PieceSpeed) * Rng.Range(0.4f, 1f),
                ForceMode.VelocityChange);
            piece.AddTorque(Rng.InsideUnitSphere * 25, ForceMode.VelocityChange);
        }
        whole.RemoveRange(0, last ? whole.Count : share);
        melon.whole.GetComponent<Collider>()!.enabled = !last;
    }

    private void Show(bool whole)
    {
        melon.whole.GetComponent<MeshRenderer>()!.enabled = whole;
        melon.whole.GetComponent<Collider>()!.enabled = true;
        melon.pieces.SetActive(!whole);
    }

    private static void Hang(Rigidbody piece, bool hangs)
    {
        piece.isKinematic = hangs;
        piece.GetComponent<Collider>()!.enabled = !hangs;
    }
}
