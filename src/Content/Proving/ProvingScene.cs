using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Rooms;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Content.Sounds;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace Tolerance.Content.Proving;

/// <summary>Builds the proving ground's scene: players, NPCs and interactive objects.</summary>
internal static class ProvingScene
{
    /// <summary>A layer that raycasts ignore, for trigger zones.</summary>
    private const int ZoneLayer = 2;
    private const int LargeAmmoCount = 120, SmallAmmoCount = 50;

    public static void Register()
    {
        FootstepSurfaces.Register();
        GroundRestart.Register();
        Scenes.Register(Game.SceneId.ProvingGround.GetSceneName(), Build,
            static () => RoomContent.Preload(ProvingGround.Address), PickupProps.PreloadGuns, static () => Person.TrunkOf(Outfit.OfPlayer),
            static () => Person.MeshOf(Outfit.OfPlayer), static () => FirstPersonArms.MeshOf(Outfit.OfPlayer));
    }

    private static void Build()
    {
        SceneObject ground = Assets.Instantiate(ProvingGround.Address);
        Assets.Load<SoundSet>(SoundSet.Address).Enter(Surroundings.OpenRange).Forget("Loading the ambience");
        var templates = new SceneObject("Cast");
        templates.SetActive(false);
        var mainPlayer = ProvingPlayer.Build(ground.transform.FindDeep("Player Start")!, GunItem.Of(GunManager.instance.ChosenBuild, templates.transform));
        (string Start, IPlayerMotor Player)[] players =
        [
            ("Gate (your gun)", mainPlayer),
            ("Ladder (MP5)", AlternativeControllers.Climber(BeforeLadder(ground.transform.FindDeep("Ladder")!), Armed(GunID.MP5, firesRays: true),
                mainPlayer.playerCamera)),
            ("Hill (MB590)", AlternativeControllers.Heavy(ground.transform.FindDeep("Respawn 4")!, Armed(GunID.MB590, firesRays: true),
                mainPlayer.playerCamera)),
            ("Yard (SCAR)", ProvingPlayer.BuildRigidbody(ground.transform.FindDeep("Respawn 3")!, Armed(GunID.SCAR))),
        ];
        GunItem Armed(GunID gun, bool firesRays = false) => GunItem.Of(GunBuild.Default(gun), templates.transform, firesRays);
        var grenade = new Lazy<EquippableItem>(() => FirstPersonGrenade.Item(templates.transform));
        AddInteractions(ground.transform, templates.transform, grenade);
        SetUpLamps(ground.transform);
        ground.AddComponent<PondSplash>();
        var opposition = EnemySpawner.Create(ground.transform);
        foreach ((_, IPlayerMotor player) in players) opposition.Add(((Component)player).GetComponent<CharacterHealth>()!);
        PausePage.Build(Array.ConvertAll(players, static one => (one.Start, ((Component)one.Player).sceneObject, ProvingHud.Build(one.Player))), opposition);
        new SceneObject("Pointer").AddComponent<CursorHandler>().action = CursorHandler.Action.Hide;
        NpcSpawner.Create(ground.transform, Array.ConvertAll(players, static one => ((Component)one.Player).transform));
    }

    /// <summary>Adds the interactive components to the level's objects, by name.</summary>
    private static void AddInteractions(Transform node, Transform templates, Lazy<EquippableItem> grenade)
    {
        foreach (Transform thing in node.Children)
        {
            if (thing.name.StartsWith("Zone ", StringComparison.Ordinal)) thing.sceneObject.layer = ZoneLayer;
            else if (thing.name == "Door") Door.Attach(thing.sceneObject);
            else if (thing.name == "Ladder") AddLadder(thing);
            else if (thing.name == "Crate" && thing.GetComponent<Rigidbody>() is not null) MakeGrabbable(thing.sceneObject);
            else if (thing.name.StartsWith("Pick-up ", StringComparison.Ordinal))
                AddPickup(thing.sceneObject, thing.name["Pick-up ".Length..], templates, grenade);
            AddInteractions(thing, templates, grenade);
        }
    }

    /// <summary>Must run after the doors are set up.</summary>
    private static void SetUpLamps(Transform node)
    {
        foreach (Transform thing in node.Children)
            if (thing.name == "Lamp") SwingingLamp.Attach(thing.sceneObject, node);
            else SetUpLamps(thing);
        if (node.Find("Zone Hut") is { } hut) SwingingLamp.ShakeAll(hut.sceneObject, node.FindDeep("Workshop Hut")!.sceneObject);
    }

    /// <summary>Adds a ladder's climbable collider. The rails extend above the floor it leads to.</summary>
    private static void AddLadder(Transform foot)
    {
        const float rails = 0.95f;
        float top = foot.GetComponent<NavMeshLink>()!.end.Y + rails;
        var rungs = new SceneObject("Rungs", foot) { layer = GameLayers.PhysicsShell }; // shots and glances pass between them
        rungs.transform.localPosition = new(0, 0, 0.24f);
        var form = rungs.AddComponent<BoxCollider>();
        (form.center, form.size, form.sharedMaterial) = (new(0, top / 2, 0), new(0.5f, top, 0.06f), Effects.ImpactMarks.Metal);
        rungs.AddComponent<InteractiveLadder>().rotationOffset = new(0, 180, 0); // its forward axis points into the wall
    }

    private static Transform BeforeLadder(Transform ladder)
    {
        var start = new SceneObject("Second Start", ladder).transform;
        start.localPosition = new(0, 0.05f, -2.5f);
        return start;
    }

    private static void AddPickup(SceneObject thing, string what, Transform templates, Lazy<EquippableItem> grenade)
    {
        switch (what)
        {
            case "Ammunition": Found<AmmoPickup>().count = LargeAmmoCount; break;
            case "Cartridges": Found<AmmoPickup>().count = SmallAmmoCount; break;
            case "Aid Kit": Found<AidKitPickup>(); break;
            case "Grenade": Found<GrenadePickup>().item = grenade.Value; break;
            default: if (Enum.TryParse(what, out GunID gun)) Found<GunPickup>().item = GunItem.Of(GunBuild.Default(gun), templates); break;
        }

        T Found<T>() where T : LootObject, new()
        {
            var found = thing.AddComponent<T>();
            (found.invokeType, found.inputPath) = (InvokeType.Viewer, DroppedGun.InteractAction);
            found.OnExecutedCallback += static _ => AudioManager.instance.PlayPickUp();
            // Ammo in the field is collected by walking over it; an aid kit is kept for when it is needed.
            if (found is LootAmmo && thing.transform.parent!.name.StartsWith("Pick-up Spot", StringComparison.Ordinal))
                (found.invokeType, found.cullingLayer) = (InvokeType.Trigger, ~LNC.IgnorePlayer);
            return found;
        }
    }

    /// <summary>Makes a crate grabbable and gives it impact sounds.</summary>
    public static void MakeGrabbable(SceneObject crate)
    {
        var joint = crate.AddComponent<GrabJoint>();
        Vector3 half = crate.GetComponent<BoxCollider>()!.size / 2;
        (joint.anchor, joint.smooth) = (new(0, -0.18f - half.Y, 0.55f + half.Z), 45); // at arm's length and below the view, whatever its size
        joint.breakDistance = 4.5f; // measured from the feet: eye height, the ray and half a crate
        joint.snagDistance = 1; // caught in a window by the stairs, it would be in its carrier's way
        joint.breakVelocity = float.PositiveInfinity; // a hit that breaks the hold also stops the crate, and bullets wouldn't push it
        Clatter.Attach(crate, "impactWood");
    }
}
