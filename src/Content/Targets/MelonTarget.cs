using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Targets;

/// <summary>A watermelon target, cut into wedges. Each has a hit zone of its own and flies apart when it is hit; the last one bursts.</summary>
public sealed class MelonTarget : HitPieces
{
    public const string Address = "Targets/Melon";
    /// <summary>Oversized: a real melon is too small a target at the far end of the yard.</summary>
    private const float Size = 1.6f;
    private const float PieceSpeed = 4.5f, BurstSpeed = 6, Upwards = 0.5f;

    public FractureParent melon = null!;
    public List<Collider> zones = [];
    [NotCloned] private Vector3[] places = [];

    private SceneObject Fragments => melon.fragments[0].transform.parent!.sceneObject;
    private IEnumerable<FractureFragment> Wedge(int zone) => melon.fragments.Where((_, i) => i * Count / melon.fragments.Count == zone);
    public override int Count => GameTables.Shipped.WeeklyEvents.Scoring.MelonPieces;

    public static void Register() => Assets.RegisterTemplate(Address, () =>
    {
        SceneObject made = Assets.Instantiate(Breakables.Melon);
        var target = made.AddComponent<MelonTarget>();
        FractureParent melon = target.melon = made.GetComponent<FractureParent>()!;
        melon.col!.enabled = false;
        melon.fragments = [.. melon.fragments.OrderBy(static fragment => MathF.Atan2(fragment.transform.localPosition.Z, fragment.transform.localPosition.X))];
        for (int i = 0; i < target.Count; i++)
        {
            var zone = new SceneObject($"Wedge {i + 1}", made.transform).AddComponent<MeshCollider>();
            Vector3[] hull = [.. target.Wedge(i).SelectMany(static fragment => fragment.GetComponent<MeshRenderer>()!.mesh!.Vertices.ToArray()
                .Select(vertex => fragment.transform.localPosition + vertex.Position))];
            (zone.mesh, zone.convex, zone.sharedMaterial) = (new CollisionMesh(hull, []), true, melon.col.sharedMaterial);
            target.zones.Add(zone);
        }
        made.transform.localScale = new(Size);
        return made;
    });

    public override void Attach(ShootingRangeTarget target)
    {
        Log.Info($"Initializing {melon.name}");
        foreach (Collider zone in zones) zone.sceneObject.AddComponent<RemoteCollider>().Initialize(target);
        places = [.. melon.fragments.Select(static fragment => fragment.transform.localPosition)];
    }

    public override Collider? Remaining => zones.Find(static zone => zone.enabled);

    public override void Restore()
    {
        foreach (Collider zone in zones) zone.enabled = true;
        ShowFragments(false);
        for (int i = 0; i < places.Length; i++)
        {
            Freeze(melon.fragments[i], true);
            melon.fragments[i].transform.SetLocalPose(places[i], Quaternion.Identity);
        }
        transform.Rotate(new(0, Rng.Range(0f, 360), 0));
    }

    public override void KnockOff(Collider zone, Vector3 direction)
    {
        ShowFragments(true);
        zone.enabled = false;
        float speed = Remaining is null ? BurstSpeed : PieceSpeed;
        Log.Info($"[ReceiveDamage] Match found. Disabling melon piece '{zone.name}'");
        foreach (FractureFragment fragment in Wedge(zones.IndexOf(zone)))
        {
            Freeze(fragment, false);
            var piece = fragment.GetComponent<Rigidbody>()!;
            // Fragments fly towards the shooter as well as away.
            Vector3 outward = Vector3.Normalize(piece.worldCenterOfMass - transform.position - Vector3.UnitY * 0.08f + Rng.InsideUnitSphere * 0.05f);
            piece.AddForce((outward + direction * Rng.Range(-0.4f, 0.8f) + Vector3.UnitY * Upwards) * speed * Rng.Range(0.4f, 1f), ForceMode.VelocityChange);
            piece.AddTorque(Rng.InsideUnitSphere * 25, ForceMode.VelocityChange);
        }
    }

    private void ShowFragments(bool shown)
    {
        melon.fragments[0].intact.SetActive(!shown);
        Fragments.SetActive(shown);
    }

    private static void Freeze(FractureFragment piece, bool frozen)
    {
        piece.GetComponent<Rigidbody>()!.isKinematic = frozen;
        piece.GetComponent<Collider>()!.enabled = !frozen;
    }
}
