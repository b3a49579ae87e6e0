/*
 * Tests what the player sees of a weapon in hand: animator states, sway and pose, and the scope.
 * Hold fills an item below the camera hinge while it is inactive and activates it once its
 * components are wired; Moves supplies the state graph for the animator test. The tests then press
 * keys on the rig, let time pass and read the animator, transforms or materials. Checks depend on
 * their order, since held keys, ammunition and running animations carry over from one to the next.
 */
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class WeaponHandlingTests
{
    private static SceneObject Hold(PlayerRig rig, Action<SceneObject> fill)
    {
        var item = new SceneObject("Item", rig.View.hinge);
        // Components added to the inactive item start only after fill has set their fields, so
        // fill may assign them in any order.
        item.SetActive(false);
        fill(item);
        item.SetActive(true);
        return item;
    }

    private static AnimatorController Moves()
    {
        var moves = new AnimatorController();
        foreach (string number in new[] { "Speed" }) moves.Parameter(number, ParameterKind.Float);
        foreach (string flag in new[] { "IsGrounded", "IsCrouching", "IsSprinting", "IsZooming" }) moves.Parameter(flag, ParameterKind.Bool);
        foreach (string trigger in new[] { "Hide", "IsJumped", "IsLanded" }) moves.Parameter(trigger, ParameterKind.Trigger);
        LayerNode layer = moves.Layer();
        // Every state has a transition to Jump on the IsJumped trigger, the zoom states included.
        // If Jump stays away while zooming, that is the driver's doing and not a gap in this
        // graph.
        foreach (string state in new[] { "Default Locomotion.Idle", "Zoom.Zoom Locomotion.Idle", "Select", "Fire", "Zoom Fire", "Dry Fire",
            "Reload", "Jump" }) layer.State(state, new AnimationClip(state, 1)).To("Jump", 0, new AnimatorCondition("IsJumped"));
        return moves;
    }

    [Fact]
    public void The_animator_shows_shots_zoom_reloads_and_jumps()
    {
        using var rig = new PlayerRig();
        Animator animator = null!;
        WeaponAnimatorSystem driver = null!;
        Hold(rig, item =>
        {
            var store = item.AddComponent<WeaponStandardReloadSystem>();
            (store.maxAmmoCount, store.ammoCount) = (9, 2);
            var gun = item.AddComponent<WeaponRayShootingSystem>();
            (gun.firePoint, gun.bulletItem, gun.startFireMode) = (item.transform, new(), "Single");
            animator = item.AddComponent<Animator>();
            animator.controller = Moves();
            driver = item.AddComponent<WeaponAnimatorSystem>();
            // Ties the store's reload callback, found by name, to the animator state named in the
            // argument.
            var reload = new WeaponAnimatorSystem.ProceduralState();
            reload.SetTarget(store);
            reload.SetEventName(nameof(store.OnReloadClipCallback));
            reload.SetArg("Reload");
            driver.proceduralStates = [reload];
            // The null entry checks that switching the behaviours off and on copes with an empty
            // slot.
            driver.behaviours = [gun, null!];
        });
        // Reading the state also moves the game on by 0.1 s, which lets the animator take up the
        // last input.
        string Shown() { rig.Game.Advance(0.1f); return animator.GetCurrentAnimatorStateInfo().name; }

        // With the gun disabled, the trigger pull below fires nothing and the pull animation stays
        // on show.
        driver.DisableBehaviours();
        driver.PlayPullAnimation();
        rig.Hold(KeyCode.F, 0.1f);
        Assert.Equal("Select", Shown());
        driver.EnableBehaviours();
        rig.Hold(KeyCode.F, 0.1f);
        Assert.Equal("Fire", Shown());
        // Z is held until its KeyUp further down, so the shot and the jump in between happen while
        // zooming.
        rig.Keys.KeyDown(KeyCode.Z);
        Assert.Equal("Zoom.Zoom Locomotion.Idle", Shown());
        Assert.True(animator.GetBool("IsZooming"));
        rig.Hold(KeyCode.F, 0.1f);
        Assert.Equal("Zoom Fire", Shown());
        rig.Hold(KeyCode.Space, 0.1f);
        Assert.NotEqual("Jump", Shown());
        rig.Keys.KeyUp(KeyCode.Z);
        Assert.Equal("Default Locomotion.Idle", Shown());
        // Lets the jump made while zooming end, since the next press needs the player back on the
        // ground.
        rig.Game.Advance(1);
        rig.Hold(KeyCode.Space, 0.1f);
        Assert.Equal("Jump", Shown());
        // The two shots above have emptied the magazine of two. One round goes back in, so that R
        // starts the reload of a magazine that isn't empty.
        animator.GetComponent<WeaponReloadSystem>()!.SetAmmoCount(1);
        rig.Hold(KeyCode.R, 0.1f);
        Assert.Equal("Reload", Shown());
    }

    [Fact]
    public void A_weapon_sways_against_the_look_and_is_posed_by_movement_state()
    {
        using var rig = new PlayerRig();
        Transform swaying = new SceneObject("Sway", rig.View.hinge).transform, held = new SceneObject("Pose", rig.View.hinge).transform;
        Hold(rig, item =>
        {
            // Sway and pose move separate transforms, so neither effect disturbs the other's
            // reading.
            item.AddComponent<WeaponEffectsSystem>().effects = [new WeaponSwayEffect { hinge = swaying }];
            var pose = item.AddComponent<OverrideWeaponTransformation>();
            (pose.hinge, pose.positionSmooth) = (held, 10);
            // Sprinting is the only state given an offset here, so the pose returns to zero when
            // the sprint ends.
            pose.presets[ControllerState.Sprinting] = new() { position = new(0.2f, 0, 0) };
        });
        rig.Hold(KeyCode.L, 2);
        Assert.Equal(-0.1f, swaying.localPosition.X, 0.01f);
        rig.Keys.KeyDown(KeyCode.W);
        rig.Keys.KeyDown(KeyCode.LeftShift);
        rig.Game.Advance(1.5f);
        Assert.Equal(0.2f, held.localPosition.X, 0.005f);
        // Shift is still down: letting go of W is enough to end the sprint, and the pose follows.
        rig.Keys.KeyUp(KeyCode.W);
        rig.Game.Advance(1.5f);
        Assert.Equal(0, held.localPosition.X, 0.005f);
    }

    [Fact]
    public void A_scope_renders_only_while_aiming()
    {
        using var rig = new PlayerRig();
        // The test keeps this material and reads its colour later, so the scope has to change the
        // shared material itself.
        var lens = new Material(Shader.lit, "lens") { color = Color.black };
        ScopeUtility scope = null!;
        MeshRenderer inside = new SceneObject("Inside").AddComponent<MeshRenderer>(), cap = new SceneObject("Cap").AddComponent<MeshRenderer>();
        SceneObject weapon = Hold(rig, item =>
        {
            scope = item.AddComponent<ScopeUtility>();
            scope.sightCamera = new SceneObject("Sight Camera", item.transform).AddComponent<Camera>();
            (scope.renderTextureObj, scope.sightTextureObj) = (new("Lens", item.transform), new("Cross", item.transform));
            scope.renderTextureObj.AddComponent<MeshRenderer>().sharedMaterial = lens;
            (scope.durationUp, scope.durationDown) = (0.2f, 0.2f);
            var sight = item.AddComponent<SniperSight>();
            // Separate materials let the sight fade in while the cap fades out.
            foreach (MeshRenderer part in new[] { inside, cap }) part.sharedMaterial = new Material(Shader.lit, "part");
            (sight.sightComponents, sight.plugComponents) = ([inside], [cap]);
        });
        Assert.False(scope.sightCamera.sceneObject.activeSelf);
        rig.Keys.KeyDown(KeyCode.Z);
        // Longer than the 0.2 s of durationUp, so the lens and both fades have reached their end
        // values.
        rig.Game.Advance(0.4f);
        Assert.Equal((true, Color.white, 1f, 0f), (scope.sightCamera.sceneObject.activeSelf, lens.color, inside.material.color.a, cap.material.color.a));
        // Putting the weapon away in mid-aim must hide the lens at once, without waiting for the
        // fade.
        weapon.SetActive(false);
        Assert.False(scope.renderTextureObj.activeSelf);
        weapon.SetActive(true); // equipped while already aiming
        Assert.True(scope.renderTextureObj.activeSelf);
        rig.Keys.KeyUp(KeyCode.Z);
        // Halfway through durationDown the lens must still be shown; it is switched off only when
        // the fade is over.
        rig.Game.Advance(0.1f);
        Assert.True(scope.renderTextureObj.activeSelf);
        rig.Game.Advance(0.3f);
        Assert.Equal((false, Color.black, 0f, 1f), (scope.renderTextureObj.activeSelf, lens.color, inside.material.color.a, cap.material.color.a));
    }
}
