using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Carrying IK: both hands reach for the sides of a carried crate.</summary>
internal sealed class CarryIK : InverseKinematic
{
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
        if (!crate.IsAlive()) return;
        for (int i = 0; i < 2; i++)
        {
            bool right = i == 1;
            Vector3 side = crate.center + new Vector3(crate.size.X / (right ? 2 : -2), crate.size.Y / 8, -crate.size.Z / 2);
            rig.SetIKPosition(IKGoal.LeftHand + i, crate.transform.TransformPoint(side), 1);
            rig.SetIKRotation(IKGoal.LeftHand + i, Quaternion.Normalize(transform.rotation * LadderIK.HandRotation(right, Vector3.UnitZ, Vector3.UnitY)), 1);
        }
    }
}
