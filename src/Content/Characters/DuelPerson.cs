/*
 * Lets a duel drive a Gunner through the DuelBody interface. Make builds the gunner and puts this
 * component on the gunner's own scene object, and the overrides then forward aiming, firing,
 * flinching and dying to it. ReportTo ties the gunner's hitboxes to whoever takes the hits.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Characters;

/// <summary>A humanoid duel opponent.</summary>
internal sealed class DuelPerson : DuelBody
{
    [NotCloned] private Gunner gunner = null!;

    public override Vector3 muzzle => gunner.gun.transform.TransformPoint(gunner.gun.muzzle);

    public static DuelBody Make(Outfit outfit, GunBuild gun, Transform owner)
    {
        var person = Gunner.Make(outfit, gun, owner);
        var body = person.sceneObject.AddComponent<DuelPerson>();
        // AddComponent can't pass the gunner in, so it is set here, before the body is handed out;
        // the other members all read it.
        body.gunner = person;
        return body;
    }

    public override void Aim(bool raised, Vector3? at) => (gunner.aims, gunner.target) = (raised, at);
    /// <summary>
    /// A gun still on its way up, say at 0.9, doesn't count as raised.
    /// </summary>
    public override bool isRaised => gunner.raised >= 1;
    public override void Fire() => gunner.Fire();
    public override void Flinch(Vector3 direction) => gunner.Hit(direction);
    public override void Fall(Vector3 direction) => gunner.Die(direction);

    public override void Stand()
    {
        // The pose is reset for a living gunner too; only a dead one also respawns.
        gunner.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        if (!gunner.isAlive) gunner.Respawn();
    }

    public override void ReportTo(IHitOwner owner)
    {
        // The flag is true for the head's hitbox alone, which lets the owner tell head hits from
        // others.
        foreach (BoneHitbox zone in gunner.limbs.hitboxes) zone.sceneObject.AddComponent<RemoteCollider>().Initialize(owner, zone.bone == Bone.Head);
    }

    // A dropped gun is no longer a child of this object.
    protected override void OnDestroy() { if (gunner.gun.IsAlive()) SceneObject.Destroy(gunner.gun.sceneObject); }
}
