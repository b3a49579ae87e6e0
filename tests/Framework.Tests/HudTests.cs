/*
 * Checks the on-screen side of the framework: ammo, fire mode and item labels, markers that follow
 * or resize, and the low health effect. The tests attach receiver components to widgets, give them
 * a source and run frames, then read the widget or camera values. No receiver is refreshed by
 * hand, so results appear only after the game has advanced. Tests that need a weapon or keys use
 * PlayerRig; the others run on a bare HeadlessGame.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.UIModules.UIElements.HUD;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class HudTests
{
    [Fact]
    public void The_hud_shows_ammo_and_fire_mode()
    {
        using var rig = new PlayerRig();
        var gun = WeaponTests.Arm<WeaponRayShootingSystem>(rig, 30, static g => (g.fireMode, g.bulletItem) = (FireMode.Single, new BulletItem()));
        var store = gun.GetComponent<WeaponReloadSystem>()!;
        Canvas hud = Canvas.Make("HUD");
        Text rounds = Label("Rounds"), spare = Label("Spare"), mode = Label("Mode");
        Slider magazine = Widgets.Bar(hud.transform, "Magazine"), belt = Widgets.Bar(hud.transform, "Belt");
        rounds.sceneObject.AddComponent<BulletCountReceiver>().source = store;
        spare.sceneObject.AddComponent<ClipCountReceiver>().source = store;
        mode.sceneObject.AddComponent<FireModeReceiver>().source = gun;
        magazine.sceneObject.AddComponent<AmmoSliderDrawer>().source = store;
        belt.sceneObject.AddComponent<ClipSliderDrawer>().source = store;
        // A maximum of zero would make the fill ratio a division by zero. The belt bar has to show
        // 0 while the spare label still reads 100.
        store.maxClipCount = 0;

        rig.Game.Frame();
        Assert.Equal(("30", "100", "Single", 1, 0), (rounds.text, spare.text, mode.text, magazine.value, belt.value));
        rig.Hold(KeyCode.B, 0.1f);
        // After the mode key, holding the trigger for 0.2 s must cost exactly one round, which
        // leaves the bar at 29/30, about 0.967.
        rig.Hold(KeyCode.F, 0.2f);
        Assert.Equal("29", rounds.text);
        Assert.Equal(29 / 30f, magazine.value, 0.001f);

        // The receivers now point at a destroyed source. The next frame must not throw, and the
        // label keeps its last text.
        SceneObject.Destroy(store.sceneObject);
        rig.Game.Frame();
        Assert.Equal("29", rounds.text);

        Text Label(string name) => Widgets.Label(hud.transform, name, "", Style.Label);
    }

    /// <summary>
    /// Running at 30 and 144 frames per second shows that the results follow elapsed time and not
    /// the number of frames.
    /// </summary>
    [Theory, InlineData(30), InlineData(144)]
    public void Markers_flip_sides_with_their_object_and_resize_on_time(int framesPerSecond)
    {
        using var game = new HeadlessGame(framesPerSecond);
        Canvas page = Canvas.Make("Page");
        var thing = new SceneObject("Thing").transform;
        RectTransform mark = Widgets.Group(page.transform, "Mark").At(Corner.Center, 0, 0, 40, 20);
        RectTransform ring = Widgets.Group(page.transform, "Ring").At(Corner.Center, 0, 0, 0, 0);
        mark.sceneObject.AddComponent<RectTransformPlacer>().relativeObject = thing;
        game.Advance(2);
        Assert.Equal(20, mark.anchoredPosition.Y, 0.5f);
        // Half a turn around Z puts the object upside down, so the marker's offset of 20 has to
        // change sign.
        thing.localRotation = Angles.ToRotation(0, 0, 180);
        game.Advance(2);
        Assert.Equal(-20, mark.anchoredPosition.Y, 0.5f);

        var resizer = ring.sceneObject.AddComponent<RectTransformResizer>();
        resizer.size = new(100);
        resizer.ToOriginalSize(1, Curve.Linear());
        // A plain interpolation would stand at 20 here. At 30 frames per second the factors 1/30
        // to 6/30 compound and leave about 47 percent of the gap, so the size is near 53; at 144
        // it is closer to 100 but still below 99.
        game.Advance(0.2f);
        Assert.InRange(ring.size.X, 50, 99); // the curve is a lerp factor applied every frame
        game.Advance(0.9f);
        Assert.Equal(new Vector2(100), ring.size);
        // A duration of zero must reach the target on the next frame instead of dividing by it.
        resizer.ToZeroSize(0, Curve.Linear());
        game.Frame();
        Assert.Equal(Vector2.Zero, ring.size);
    }

    [Fact]
    public void The_low_health_effect_lasts_until_healed()
    {
        using var game = new HeadlessGame();
        var eye = new SceneObject("Eye") { tag = "FPCamera" }.AddComponent<Camera>();
        eye.sceneObject.SetActive(false);
        Canvas sign = Canvas.MakeInWorld("Sign", eye.transform, new(100), 0.01f);
        // The canvas was made under the inactive eye and would be inactive with it, so it is moved
        // to the root for its initializer to run.
        sign.transform.SetParent(null);
        sign.sceneObject.AddComponent<CanvasCameraInitializer>().cameraTag = "FPCamera";
        game.Advance(0.2f);
        Assert.Null(sign.worldCamera);
        eye.sceneObject.SetActive(true);
        // The camera appears only after the first lookup has failed, so the initializer has to
        // keep searching until one with the tag is active.
        game.Advance(0.6f);
        Assert.Equal(eye, sign.worldCamera);

        var health = new SceneObject("Player").AddComponent<CharacterHealth>();
        var profile = new PostProcessProfile { saturation = 0, chromaticAberration = new() };
        var volume = eye.sceneObject.AddComponent<PostProcessVolume>();
        (volume.camera, volume.profile) = (eye, profile);
        var effect = health.sceneObject.AddComponent<DamageEffect>();
        (effect.characterHealth, effect.postProcessVolume, effect.postProcessProfile) = (health, volume, profile);
        health.TakeDamage(75);
        var seen = new List<float>();
        // The intensity swings between 0.5 and 1, so it is sampled on 240 frames; one reading
        // could land anywhere in between.
        for (int i = 0; i < 240; i++)
        {
            game.Frame();
            seen.Add(profile.chromaticAberration.intensity);
        }
        Assert.Equal((0.5f, 1f), (MathF.Round(seen.Min(), 1), MathF.Round(seen.Max(), 1)));
        // The camera settles at 0.5, halfway between its healed value of 1 and the profile's 0.
        Assert.Equal(0.5f, eye.saturation, 0.01f);
        health.ApplyHealth(75);
        game.Advance(0.1f);
        // Healing has to put the camera's own values back, not merely stop the pulse.
        Assert.Equal((1f, 0f), (eye.saturation, eye.chromaticAberration));
    }

    [Fact]
    public void The_hud_shows_the_equipped_items_name_and_type()
    {
        using var game = new HeadlessGame();
        var hand = new SceneObject("Hand").AddComponent<EquippableObjectIdentifier>();
        hand.item = new() { itemName = "AK", itemType = "Rifle" };
        Canvas hud = Canvas.Make("HUD");
        Text name = Widgets.Label(hud.transform, "Name", "", Style.Label), kind = Widgets.Label(hud.transform, "Kind", "", Style.Label);
        name.sceneObject.AddComponent<WeaponNameReceiver>().source = hand;
        kind.sceneObject.AddComponent<WeaponTypeReceiver>().source = hand;
        game.Frame();
        Assert.Equal(("AK", "Rifle"), (name.text, kind.text));
    }
}
