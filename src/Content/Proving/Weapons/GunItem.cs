using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>The inventory item for a gun build.</summary>
internal sealed class GunItem : EquippableItem
{
    public const string Primary = "Primary", Sidearm = "Sidearm", Melee = "Melee", Grenades = "Throwable";
    private const float DrawSeconds = 0.62f, HolsterSeconds = 0.42f;

    public GunBuild build = null!;
    /// <summary>Fires hitscan shots instead of physical projectiles.</summary>
    public bool isHitscan;

    /// <param name="templates">The inactive parent of the first-person and dropped templates.</param>
    public static GunItem Of(GunBuild build, Transform templates, bool isHitscan = false)
    {
        GUN_CATEGORY category = GameTables.Shipped.Gun(build.Gun).Category;
        bool isBlade = GunTraits.Of(build.Gun).IsThrown;
        var item = new GunItem
        {
            build = build, isHitscan = isHitscan, itemName = GameTables.Shipped.Gun(build.Gun).DisplayName,
            itemType = isBlade ? Melee : category == GUN_CATEGORY.PISTOL ? Sidearm : Primary,
            reusable = true, selectTime = DrawSeconds, hideTime = HolsterSeconds,
            // it falls on its side
            dropForwardMultiplier = 0.6f, dropForce = 4, dropTorque = 0.05f, dropRotation = new(8, 65, 84),
        };
        item.firstPersonObject = isBlade ? FirstPersonBlade.Template(item, templates) : FirstPersonGun.Template(item, templates);
        item.dropObject = DroppedGun.Template(item, templates);
        return item;
    }

    /// <summary>Spawns a working gun with this build.</summary>
    public GunObject Spawn()
    {
        itemImage ??= Assets.Load<IBuildThumbnails>(IBuildThumbnails.Address).Of(build); // rendered only once the gun is equipped
        GunObject gun = GunManager.instance.SpawnNewGun(build.Gun)!;
        gun.Show(build);
        return gun;
    }

    /// <summary>The inactive root that every first-person template starts from.</summary>
    public static SceneObject CreateTemplateRoot(EquippableItem item, Transform templates)
    {
        var held = new SceneObject(item.itemName, templates);
        held.SetActive(false);
        held.AddComponent<EquippableObjectIdentifier>().item = item;
        held.AddComponent<Engine.Audio.AudioSource>();
        held.AddComponent<AudioEvent>();
        held.AddComponent<FirstPersonModel>();
        return held;
    }

    /// <summary>Makes the hands play a state on an event of another component.</summary>
    public static T PlayOn<T>(Component source, string eventName, string state) where T : CallbackEvent<AnimatorState>, new()
    {
        var played = new T();
        played.Bind(source, eventName, new(state, 1, 0.04f));
        return played;
    }
}

/// <summary>Shows the hands and what they hold in first person only, from the moment they are drawn.</summary>
internal sealed class FirstPersonModel : Component
{
    protected override void OnEnable() => sceneObject.SetLayerRecursively(PlayerView.FirstPersonLayer);
}
