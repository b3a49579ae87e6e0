/*
 * Makes first-person arms copy the hands of the animated full body. Add builds the arms under the
 * view's eye and stores the player's systems, any of which may be absent. Update switches the
 * empty hands on and off by setting or clearing a callback, and the callback reads the hand bones,
 * so the arms follow wherever the body's IK has put them.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Content.Proving;

/// <summary>Shows the player's empty hands in first person, where the full body's are, while they hold a ladder or a crate.</summary>
internal sealed class BareHands : Component
{
    /// <summary>Fingers that close around a rung or an edge.</summary>
    private static readonly float[] Closed =
        [0.25f, 0.4f, 0.3f, 0.75f, 1.0f, 0.6f, 0.8f, 1.0f, 0.6f, 0.85f, 1.0f, 0.6f, 0.9f, 1.0f, 0.6f, 0.3f, 0, 0, 0, 0];

    private Person person = null!;
    private FirstPersonArms arms = null!;
    private InventorySystem? inventory;
    private LadderClimbSystem? climbing;
    private GrabbingSystem? grabs;

    public static void Add(Person person, PlayerView view, SceneObject player)
    {
        var hands = player.AddComponent<BareHands>();
        (hands.person, hands.arms) = (person, FirstPersonArms.Make(Outfit.OfPlayer, view.Eye));
        hands.arms.sceneObject.SetLayerRecursively(PlayerView.FirstPersonLayer);
        (hands.inventory, hands.climbing, hands.grabs) =
            (player.GetComponent<InventorySystem>(), player.GetComponent<LadderClimbSystem>(), player.GetComponent<GrabbingSystem>());
    }

    protected override void Update()
    {
        bool hold = climbing?.IsClimbing() == true || grabs?.IsGrabbing() == true;
        // A missing inventory, no equipped item or an inactive one all count as empty hands. The
        // ??= keeps the callback already set, so no new delegate is made each frame.
        if (hold && inventory?.equippedTransfrom is not { sceneObject.activeSelf: true }) arms.EmptyHands ??= Pose; else arms.EmptyHands = null;
    }

    private void Pose(HandPose right, HandPose left)
    {
        Follow(right, true);
        Follow(left, false);
    }

    private void Follow(HandPose hand, bool right)
    {
        Transform bone = person[Bone.LeftHand.On(right)];
        Vector3 fingers = Direction(Skeleton.LowerArmDirection), thumb = Direction(Skeleton.ThumbDirection);
        // Mirroring two vectors flips the sign of their cross product, so the left hand swaps the
        // operands to get the mirror image of the right hand's third axis.
        hand.Set(bone.position, GripPose.Facing(fingers, right ? Vector3.Cross(thumb, fingers) : Vector3.Cross(fingers, thumb)), Closed);

        Vector3 Direction(Vector3 rest) => Vector3.Transform(right ? rest : Skeleton.Mirror(rest), bone.rotation);
    }
}
