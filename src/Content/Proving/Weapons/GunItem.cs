using Tolerance.Content.Characters.Arms;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>A gun as somebody built it, to be carried about.</summary>
internal sealed class GunItem : EquippableItem
{
    public const string Long = "Primary", Short = "Sidearm", Blades = "Melee", Grenades = "Throwable";
    private const float DrawSeconds = 0.62f, PutAwaySeconds = 0.42f;

    public GunBuild build = null!;
    /// <summary>Whether its shots arrive at once. Others' bullets fly.</summary>
    public bool firesRays;

    /// <param name="cast">A sleeping object that keeps the templates of what the player holds and lets fall.</param>
    public static GunItem Of(GunBuild build, Transform cast, bool firesRays = false)
    {
        GUN_CATEGORY category = GameTables.Shipped.Gun(build.Gun).Category;
        bool isBlade = GunHabits.Of(build.Gun).IsThrown;
        var item = new GunItem
        {
            build = build, firesRays = firesRays, itemName = GameTables.Shipped.Gun(build.Gun).DisplayName,
            itemType = isBlade ? Blades : category == GUN_CATEGORY.PISTOL ? Short : Long,
            reusable = true, selectTime = DrawSeconds, hideTime = PutAwaySeconds,
            // it falls on its side
            dropForwardMultiplier = 0.6f, dropForce = 4, dropTorque = 0.05f, dropRotation = new(8, 65, 84),
        };
        item.firstPersonObject = isBlade ? FirstPersonBlade.Template(item, cast) : FirstPersonGun.Template(item, cast);
        item.dropObject = DroppedGun.Template(item, cast);
        return item;
    }

    /// <summary>A live one, built like this.</summary>
    public GunObject Spawn()
    {
        itemImage ??= Assets.Load<IBuildPictures>(IBuildPictures.Address).Of(build); // not before it is in somebody's hands
        GunObject gun = GunManager.instance.SpawnNewGun(build.Gun)!;
        gun.Show(build);
        return gun;
    }

    /// <summary>What every template of a held thing begins with.</summary>
    public static SceneObject Begin(EquippableItem item, Transform cast)
    {
        var held = new SceneObject(item.itemName, cast);
        held.SetActive(false);
        held.AddComponent<EquippableObjectIdentifier>().item = item;
        held.AddComponent<Engine.Audio.AudioSource>();
        held.AddComponent<AudioEvent>();
        return held;
    }
}
