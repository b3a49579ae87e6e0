/*
 * Remembers the box collider of the grabbed object until it is dropped or thrown, and on each IK
 * pass places both hand goals in that box's local space, so the hands follow as it moves and
 * turns. An object without a box collider leaves the hands alone.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Carrying IK: both hands reach for the sides of a carried crate.</summary>
internal sealed class CarryIK : InverseKinematic
{
    private const float PalmThickness = 0.03f, BelowTop = 0.07f;
    private BoxCollider? crate;

    public static void Add(Person person, GrabbingSystem grabs)
    {
        var hands = person.sceneObject.AddComponent<CarryIK>();
        grabs.OnGrabCallback += grabbed => hands.crate = grabbed.GetComponent<BoxCollider>();
        grabs.OnDropCallback += () => hands.crate = null;
        grabs.OnThrowCallback += () => hands.crate = null;
    }

    protected override void OnCalculateIK(int layer)
    {
        // Also covers a crate that is destroyed while it is carried.
        if (!crate.IsAlive()) return;
        rig.chestOffset = Quaternion.Identity; // both hands reach equally far, until a weapon sets its own stance
        for (int i = 0; i < 2; i++)
        {
            bool right = i == 1;
            // On the near face, just outside each side: a crate of 0.6 x 0.4 x 0.6 puts the right
            // hand at (0.33, 0.13, -0.3) from its centre.
            Vector3 side = crate.center + new Vector3((crate.size.X / 2 + PalmThickness) * (right ? 1 : -1), crate.size.Y / 2 - BelowTop, -crate.size.Z / 2);
            rig.SetIKPosition(IKGoal.LeftHand + i, crate.transform.TransformPoint(side), 1);
            rig.SetIKRotation(IKGoal.LeftHand + i,
                Quaternion.Normalize(crate.transform.rotation * LadderIK.HandRotation(right, Vector3.UnitZ, Vector3.UnitY)), 1);
        }
    }
}
