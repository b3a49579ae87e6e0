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
/// Gives a player a body to be seen in. The whole of it is for others, for mirrors and for a look from outside; his own eye sees its shadow, and
/// of the body what one sees of oneself looking down.
/// </summary>
internal static class PlayerBody
{
    private static readonly Vector3 Behind = new(0.55f, 0.12f, -2.4f);
    private static int Outside => Layers.Find(LNC.RemoteBody);
    /// <summary>What only the player himself sees: his hands, what they hold, and himself from above.</summary>
    private static int Inside => Layers.Find(LNC.Weapon);

    public static void Add(PlayerController player, Camera eye)
    {
        Person person = Begin(player.sceneObject, own: false), below = Begin(player.sceneObject, own: true);
        foreach (Person one in (Person[])[person, below])
        {
            var body = one.sceneObject.AddComponent<VantorFPSRuntime.SystemModules.RemoteBody>();
            (body.controller, body.rotateDuration) = (player, 0.4f);
            one.sceneObject.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
            if (one == person) (body.lookTarget, body.angleTolerance) = (AheadOf(eye), 50);
        }
        Finish(player, eye, person, below);
    }

    public static void Add(FPController player, Camera eye)
    {
        Person person = Begin(player.sceneObject, own: false), below = Begin(player.sceneObject, own: true);
        var body = person.sceneObject.AddComponent<VantorFPSRuntime.RemoteBody>();
        (body.controller, body.velocitySmooth, body.isCrouchingParameter) = (player, 12, Locomotion.IsCrouched);
        var reach = person.sceneObject.AddComponent<RemoteBodyIK>();
        (reach.leftFoot, reach.rightFoot, reach.footOffset, reach.lookTarget) = (person[Bone.LeftFoot], person[Bone.RightFoot], Skeleton.Ankle.Y, AheadOf(eye));
        below.sceneObject.AddComponent<RemoteBodyDuplicator>().target = body;
        Finish(player, eye, person, below);
    }

    private static Transform AheadOf(Camera eye)
    {
        Transform ahead = new SceneObject("Looks At", eye.transform).transform;
        ahead.localPosition = new(0, 0, 12);
        return ahead;
    }

    private static Person Begin(SceneObject player, bool own)
    {
        var hidden = new SceneObject(own ? "Own Body" : "Body", player.transform);
        hidden.SetActive(false);
        Person person = own ? Person.MakeTrunk(Outfit.OfPlayer, hidden.transform) : Person.Make(Outfit.OfPlayer, hidden.transform);
        person.sceneObject.SetLayerRecursively(own ? Inside : Outside);
        BodyRig.Add(person);
        person.sceneObject.AddComponent<AnimatorEventDisabler>(); // his steps are heard as he walks, not once more from each body
        if (own) person.sceneObject.AddComponent<Underneath>();
        return person;
    }

    private static void Finish(IWalker walker, Camera eye, Person person, Person below)
    {
        SceneObject player = ((Component)walker).sceneObject;
        PlayerFall.Add(walker, person, eye);
        if (player.GetComponent<InventorySystem>() is { } belongings)
        {
            BodyArms.Add(person, belongings);
            belongings.OnEquipPerformedCallback += _ => belongings.container.sceneObject.SetLayerRecursively(Inside);
        }
        if (player.GetComponent<LadderClimbSystem>() is { } climbs) RungGrip.Add(person, climbs);
        Look(eye, fromOutside: false);
        var outside = player.AddComponent<ToggleInputEvent>();
        outside.path = "Player/Look From Outside";
        outside.onToggleEvent.AddListener(on => Look(eye, on));
        person.transform.parent!.sceneObject.SetActive(true);
        below.transform.parent!.sceneObject.SetActive(true);
    }

    /// <summary>From above, on one who lies.</summary>
    public static void LookDown(Camera eye)
    {
        Look(eye, fromOutside: true);
        eye.transform.SetLocalPose(new(0, 0.9f, -2.4f), Angles.ToRotation(34, 0, 0));
    }

    public static void Look(Camera eye, bool fromOutside)
    {
        eye.cullingMask = ~(1 << (fromOutside ? Inside : Outside));
        eye.unseenCasters = 1 << Outside;
        eye.transform.SetLocalPose(fromOutside ? Behind : default, Quaternion.Identity);
    }
}

/// <summary>Keeps a body upright behind the eye that looks down on it: who really looks down bends his neck, and nobody's chest is in his way.</summary>
internal sealed class Underneath : InverseKinematic
{
    private const float Back = 0.30f;
    private static readonly Quaternion Leans = Angles.ToRotation(-6, 0, 0);

    protected override void OnCalculateIK(int layer)
    {
        rig.bearing = Leans;
        rig.SetLookAt(rig.head.position + transform.forward, 1, bodyWeight: 1, headWeight: 0);
        float ahead = Vector3.Dot(rig.chest.position - transform.position, transform.forward);
        transform.localPosition = new(0, 0, -Back - MathF.Max(ahead, 0));
    }
}
