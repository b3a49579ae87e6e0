/*
 * Each Add overload serves one controller family: it creates both bodies under the player's view,
 * connects their animation to the controller and ends in Finish. Finish gives the full body its
 * death, weapon, ladder and carrying behaviour and adds the first-person hands. Both bodies stay
 * inactive from CreateBody until the last lines of Finish, so their components are wired before
 * they run.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Content.Proving;

/// <summary>
/// Gives a player two bodies: a full one for third person and for the shadow, and a trunk with legs that is seen when looking down in first person.
/// </summary>
internal static class PlayerBody
{
    public static void Add(PlayerController player, PlayerView view)
    {
        Person person = CreateBody(player.sceneObject, firstPerson: false), trunk = CreateBody(player.sceneObject, firstPerson: true);
        foreach (Person one in (Person[])[person, trunk])
        {
            var body = one.sceneObject.AddComponent<VantorFPSRuntime.SystemModules.RemoteBody>();
            (body.controller, body.rotateDuration) = (player, 0.4f);
            one.sceneObject.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
            // The trunk gets no look target, because FirstPersonTrunk sets its look direction.
            if (one == person) (body.lookTarget, body.angleTolerance) = (CreateLookTarget(view), 50);
        }
        Finish(player, view, person, trunk);
    }

    public static void Add(FPController player, PlayerView view)
    {
        Person person = CreateBody(player.sceneObject, firstPerson: false), trunk = CreateBody(player.sceneObject, firstPerson: true);
        var body = person.sceneObject.AddComponent<VantorFPSRuntime.RemoteBody>();
        (body.controller, body.velocitySmooth, body.isCrouchingParameter) = (player, 12, Locomotion.IsCrouched);
        var reach = person.sceneObject.AddComponent<RemoteBodyIK>();
        (reach.leftFoot, reach.rightFoot, reach.footOffset, reach.lookTarget) =
            (person[Bone.LeftFoot], person[Bone.RightFoot], Skeleton.Ankle.Y, CreateLookTarget(view));
        // The trunk takes its state from the full body's component, not from the controller, which
        // keeps the two in step.
        trunk.sceneObject.AddComponent<RemoteBodyDuplicator>().target = body;
        Finish(player, view, person, trunk);
    }

    private static Transform CreateLookTarget(PlayerView view)
    {
        Transform ahead = new SceneObject("Looks At", view.Eye).transform;
        // A child of the eye, so this point 12 units ahead follows each turn of the view.
        ahead.localPosition = new(0, 0, 12);
        return ahead;
    }

    private static Person CreateBody(SceneObject player, bool firstPerson)
    {
        var hidden = new SceneObject(firstPerson ? "Own Body" : "Body", StepClimber.ViewOf(player));
        // Finish activates this holder, not the person itself, once all references are set.
        hidden.SetActive(false);
        Person person = firstPerson ? Person.MakeTrunk(Outfit.OfPlayer, hidden.transform) : Person.Make(Outfit.OfPlayer, hidden.transform);
        person.sceneObject.SetLayerRecursively(firstPerson ? PlayerView.FirstPersonLayer : PlayerView.BodyLayer);
        BodyRig.Add(person);
        person.sceneObject.AddComponent<AnimatorEventDisabler>(); // the controller plays the footsteps; the bodies must not repeat them
        if (firstPerson) person.sceneObject.AddComponent<FirstPersonTrunk>();
        return person;
    }

    /// <summary>
    /// The player must already have its inventory, ladder and grabbing systems, since each is
    /// looked up once here and skipped if absent. PlayerDeath likewise does nothing for a player
    /// without health and a respawn event.
    /// </summary>
    private static void Finish(IPlayerMotor walker, PlayerView view, Person person, Person trunk)
    {
        SceneObject player = ((Component)walker).sceneObject;
        PlayerDeath.Add(walker, person, view);
        if (player.GetComponent<InventorySystem>() is { } inventory) BodyWeapons.Add(person, inventory);
        if (player.GetComponent<LadderClimbSystem>() is { } climbs) LadderIK.Add(person, climbs);
        if (player.GetComponent<GrabbingSystem>() is { } grabs) CarryIK.Add(person, grabs);
        BareHands.Add(person, view, player);
        var outside = player.AddComponent<ToggleInputEvent>();
        outside.path = "Player/Look From Outside";
        outside.onToggleEvent.AddListener(on => view.thirdPerson = on);
        person.transform.parent!.sceneObject.SetActive(true);
        trunk.transform.parent!.sceneObject.SetActive(true);
    }
}

/// <summary>Keeps the first-person torso upright and behind the camera, so that the chest doesn't block the view down.</summary>
internal sealed class FirstPersonTrunk : InverseKinematic
{
    private const float Back = 0.30f;
    private static readonly Quaternion Leans = Angles.ToRotation(-6, 0, 0);

    protected override void OnCalculateIK(int layer)
    {
        rig.chestOffset = Leans;
        // The target is straight ahead of the body, whatever the camera's pitch, and the full
        // weight goes to the torso, so looking down doesn't bend it.
        rig.SetLookAt(rig.head.position + transform.forward, 1, bodyWeight: 1, headWeight: 0);
        // Measured from the body's own origin, so the shift applied below doesn't feed back into
        // the next frame's value.
        float ahead = Vector3.Dot(rig.chest.position - transform.position, transform.forward);
        // A chest 0.12 ahead of the origin gives z = -0.42. One behind the origin counts as 0 and
        // leaves -0.30, so the body never comes closer to the camera than Back.
        transform.localPosition = new(0, 0, -Back - MathF.Max(ahead, 0));
    }
}
