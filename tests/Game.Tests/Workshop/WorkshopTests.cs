/*
 * Takes the workshop from gun selection to the bench, quick build, finishes and racks, and checks
 * the gun's build, the open page and the camera after each action. OpenBench enters by the menu's
 * buttons, while OpenQuickBuild goes straight in with a default build so that tests can run
 * through many guns. Click and Drag send pointer input and then run the game, since a click takes
 * effect only as frames pass. The managers are shared singletons, and a build is saved before an
 * action so that it can be compared afterwards.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game.Tests.Workshop;

/// <summary>The workshop as a player uses it.</summary>
public sealed class WorkshopTests : MenuGame
{
    private static WorkshopManager Workshop => WorkshopManager.instance;
    /// <summary>
    /// Looked up anew on each use, so it follows a change of gun. It may be used only while a gun
    /// is active.
    /// </summary>
    private static GunObject Gun => Workshop.activeGun!;

    private void OpenBench(string gun = "APC")
    {
        Tap("Workshop Button");
        Tap(gun + " Card");
        Tap("Build Button");
        // Waits for the bench mode and for the end of the transition; the extra second lets the
        // fade-in pass, during which input is blocked.
        Until(() => Workshop.basicBuildMode && !AreaRouter.instance.IsTransitioning);
        online.Game.Advance(1);
    }

    /// <summary>A one-line summary of everything an area transition sets.</summary>
    private static string AreaState()
    {
        // Gives three groups of four letters for lights, pages and cameras, then balances, music
        // and gun. "--B- --B- --B- - - APC" means that only the bench is lit, shown and filmed,
        // without balances or music, with the APC on it. A place in each array stands for the same
        // area, so the arrays must keep one order.
        LightingManager lamps = LightingManager.instance;
        string lit = Letters([lamps.mainMenuLight, lamps.gunSelectionLight, lamps.gunBuildingLight, lamps.gunRackLight],
            static rig => rig.IsAlive() && rig.activeInHierarchy);
        string pages = Letters([MainMenuManager.instance.mainMenuCanvas, Workshop.selectionCanvas,
            Workshop.buildCanvas, GunRackManager.instance.gunRackCanvas], static page => page.enabled);
        // The menu stage may be absent; the pattern then sees null and counts its camera as off.
        string cameras = Letters([MenuStage.current?.mainMenuCamera, Workshop.selectionScreenCam, Workshop.activeGunCam, GunRackManager.instance.gunRackCamera],
            static camera => camera is { isActiveAndEnabled: true });
        string balances = UIManager.instance.cashGoldCanvas.enabled ? "money" : "-";
        // The music fades, so anything above half volume counts as playing.
        string sound = AudioManager.instance.bgmPlayer.volume > 0.5f ? "music" : "-";
        return $"{lit} {pages} {cameras} {balances} {sound} {Workshop.activeGun?.displayName ?? "-"}";

        // Menu, selection, bench, racks
        static string Letters<T>(T[] areas, Func<T, bool> isOn) => string.Concat(areas.Select((area, i) => isOn(area) ? "MSBR"[i] : '-'));
    }

    [Theory, InlineData(0.05), InlineData(2.5)]
    public void Every_transition_sets_lights_pages_cameras_balances_music_and_gun(double latency)
    {
        online.Faults.Latency = latency;
        // The racks text stops before the gun's name, which each route adds itself: the APC while
        // saving, a dash otherwise. The routes form one journey, each starting where the last
        // ended, and the gun saved in slot 1 is the one edited later, so they cannot be reordered
        // freely.
        const string menu = "M--- M--- M--- money music -", selection = "-S-- -S-- -S-- money music -",
            bench = "--B- --B- --B- - - APC", racks = "---R ---R ---R money music";
        (string Step, Action Go, string Then)[] routes =
        [
            ("into the selection", () => Tap("Workshop Button"), selection),
            ("back to the menu", () => Press(KeyCode.Escape), menu),
            ("into the selection again", () => Tap("Workshop Button"), selection),
            ("to the bench", () => { Tap("APC Card"); Tap("Build Button"); }, bench),
            ("to the racks for saving", () => Tap("Save To Rack"), racks + " APC"),
            ("back to the bench", () => Press(KeyCode.Escape), bench),
            ("staying", () => { Press(KeyCode.Escape); Tap("Stay"); }, bench),
            ("leaving", () => { Press(KeyCode.Escape); Tap("Leave"); }, selection),
            ("to the bench again", () => Tap("Build Button"), bench),
            ("saving", () => { Tap("Save To Rack"); Tap("Slot 1"); Tap("Save"); online.Game.Advance(1.5f); }, menu),
            ("into the racks", () => Tap("Gun racks Button"), racks + " -"),
            ("a gun from its rack to the bench", () => { Tap("Slot 1"); Tap("Edit Gun"); }, bench),
            ("back to its rack", () => { Press(KeyCode.Escape); Tap("Leave"); }, racks + " -"),
            ("home", () => Press(KeyCode.Escape), menu),
        ];
        foreach ((string step, Action go, string then) in routes)
        {
            online.Game.Advance(1); // input is blocked during the fade-in
            go();
            bool twoViews = false;
            // The condition also watches the way there: once the menu and selection cameras have
            // been seen on together, the flag stays set, even if the end state is right.
            online.Game.AdvanceUntil(() =>
            {
                twoViews |= MenuStage.current is { mainMenuCamera.isActiveAndEnabled: true } && Workshop.selectionScreenCam.isActiveAndEnabled;
                return !AreaRouter.instance.IsTransitioning && AreaState() == then;
            });
            // The step's name stands in both texts so that a failure tells which route broke.
            Assert.Equal($"{step}: {then}", $"{step}: {AreaState()}");
            Assert.False(twoViews, step);
        }
    }

    [Fact]
    public void An_upgrade_unlocks_parts_and_a_refused_one_changes_nothing()
    {
        Tap("Workshop Button");
        Tap("APC Card");
        online.Faults.Plan("UpgradeGun", Backend.Server.FaultKind.Refuse);
        Tap("Upgrade Button");
        Until(() => ScriptedInput.ShowsText("Try Again"));
        // After the refusal the gun is still at level 1 and no level-up screen has opened.
        Assert.Equal((1, false), (Workshop.activeGunRefData!.gunLevel, Workshop.gunLevelUpAnimation.canvas.enabled));
        // The level-up screen appears even if the inventory refresh fails at first.
        online.Faults.Plan("GetUserInventory", Backend.Server.FaultKind.Refuse, times: 2);
        Tap("Upgrade Button");
        Until(() => ScriptedInput.ShowsText("Pro receivers"));
        Press(KeyCode.Escape);
        Assert.False(Workshop.gunLevelUpAnimation.canvas.enabled);
        // The level shown comes from the inventory, whose refresh is refused twice, so it may
        // arrive after the level-up screen has already been closed.
        Until(() => Workshop.activeGunRefData.gunLevel > 1);
        Assert.Equal((2, "LEVEL 2"), (Workshop.activeGunRefData.gunLevel, Workshop.selectionDetails.levelText.text));
        Assert.True(UIManager.instance.balances.Cash.Button.enabled);
        // The next level takes a card that the player hasn't got.
        Tap("Upgrade Button");
        Assert.True(ScriptedInput.ShowsText("Not enough cards"));
    }

    [Fact]
    public void A_locked_gun_stays_in_the_selection_however_quick_the_key()
    {
        Tap("Workshop Button");
        player.Tap("GLOCK Card");
        // Little more than one frame at 60 per second, so that Enter arrives while the page is
        // still reacting to the card.
        online.Game.Advance(0.02f);
        Press(KeyCode.Enter);
        online.Game.Advance(1);
        Assert.Equal((GameArea.GunSelection, null), (AreaRouter.instance.Current, Workshop.activeGun));
    }

    [Fact]
    public void Locked_parts_cannot_be_equipped_and_show_their_unlock_level()
    {
        OpenBench();
        Tap("GRIP Kind");
        GunBuild before = Gun.build;
        Tap("Swept grip");
        Assert.True(ScriptedInput.ShowsText("Unlocks at gun level 2"));
        // Calls the equipping method directly, past the buttons, to show that the lock is enforced
        // there as well.
        Workshop.ToggleActiveGunPart(Workshop.currentActiveGunCategoryIndex, 3);
        Assert.Equal(before, Gun.build);
        Tap("Quick Build");
        Tap("GRIP Label");
        Tap("Next Part");
        CarouselController carousel = Workshop.carouselController;
        // Clicking the locked part at the front neither fits it nor closes the carousel. The click
        // beside the gun then closes it, with the build unchanged.
        Click(ScreenPointOf(carousel.transform.GetChild(carousel.GetHighlightItemIndex())));
        Assert.True(carousel.isOpen);
        Click(BesideGun);
        Assert.Equal((before, false), (Gun.build, carousel.isOpen));
        Assert.True(ScriptedInput.ShowsText("Unlocks at gun level 2"));
    }

    private static Vector2 ScreenPointOf(Transform target) => Workshop.activeGunCam.WorldToScreen(target.position).AsVector2();
    /// <summary>
    /// A point at mid-width near the edge of the screen, for clicks and drags that should miss the
    /// gun.
    /// </summary>
    private static Vector2 BesideGun => new(Screen.width / 2, Screen.height - 20);
    /// <summary>
    /// Each clickable part has a child named after its category, such as "SIGHT Collider"; a gun
    /// without that child makes this throw.
    /// </summary>
    private static Vector2 ScreenPointOf(PART_CATEGORY kind) => ScreenPointOf(Gun.transform.Find(kind + " Collider")!);

    private void Click(Vector2 point)
    {
        player.Tap(point);
        online.Game.Advance(1);
    }

    /// <summary>
    /// Moves by the step twice, then back by one pixel, and lets go at the full distance. With a
    /// step of (0, -40) the pointer goes to -40, -80, -79 and is released at -80. The tiny reversal
    /// must not turn the drag's direction. The step must not be zero, as it is normalized.
    /// </summary>
    private void Drag(Vector2 from, Vector2 step)
    {
        player.Press(from);
        for (int i = 1; i <= 2; i++)
        {
            player.MoveTo(from + step * i);
            online.Game.Advance(0.1f);
        }
        player.MoveTo(from + step * 2 - Vector2.Normalize(step)); // the hand trembles
        online.Game.Advance(0.1f);
        player.Release(from + step * 2);
        online.Game.Advance(0.1f);
    }

    [Fact]
    public void Quick_build_fills_an_empty_mount_and_goes_from_part_to_part_by_mouse_and_keys()
    {
        // Set before the bench opens. The test of locked parts leaves this off, because there the
        // parts must be refused.
        GameManager.instance.debugMode = true;
        OpenBench();
        GunBuild stock = Gun.build;
        CarouselController carousel = Workshop.carouselController;
        Tap("Quick Build");
        Tap("Close Statistics");
        Tap("Open Statistics");
        Click(ScreenPointOf(PART_CATEGORY.SIGHT));
        Click(BesideGun);
        // Opening the carousel on an empty mount and clicking away without turning it fits
        // nothing.
        Assert.Equal((stock, false), (Gun.build, carousel.isOpen));

        // The wheel turns the carousel and leaves the camera alone.
        Click(ScreenPointOf(PART_CATEGORY.SIGHT));
        // Taken after the click has run for a second, so the camera has finished moving and any
        // later change comes from the wheel.
        Vector3 camera = Workshop.activeGunCam.transform.position;
        player.Wheel(BesideGun, -1);
        online.Game.Advance(1);
        Assert.Equal(camera, Workshop.activeGunCam.transform.position);
        // The same click beside the gun that fitted nothing before now equips the sight, because
        // the wheel has brought one to the front.
        Click(BesideGun);
        Assert.Equal("Micro dot", Gun.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT)?.name);

        // The grip gives way alone, and another part can be clicked past its carousel.
        Tap("GRIP Label");
        Click(ScreenPointOf(PART_CATEGORY.HANDGUARD));
        // The handguard has become the open category straight from the grip's carousel, without
        // closing that one first.
        Assert.Equal(PART_CATEGORY.HANDGUARD, Gun.partsCategories[Workshop.GetQuickBuildModeLastIndex()].partCategory);
        int fitted = carousel.GetHighlightItemIndex(), count = Gun.partsCategories[Workshop.GetQuickBuildModeLastIndex()].gunParts.Count;
        // A drag is no click. However long, it brings the next part of its direction to the front, and the parts go round.
        for (int i = 1; i <= count; i++)
        {
            // The drags grow longer by 80 pixels each time, yet each turns the carousel by one
            // part only.
            Drag(BesideGun, new(0, -40 * i));
            online.Game.Advance(1);
            // Each drag goes one index back and wraps. With 5 parts and part 1 fitted, two drags
            // give (1 + 10 - 2) % 5 = 4, by way of 0. Adding the count twice keeps the sum from
            // going negative, and the last drag returns to the fitted part.
            Assert.Equal((fitted + count * 2 - i) % count, carousel.GetHighlightItemIndex());
        }
        // Escape drops the turned choice, unlike the click beside the gun, so the handguard fitted
        // before is still on.
        Drag(BesideGun, new(0, -40));
        Press(KeyCode.Escape);
        Assert.Equal((fitted, false), (Gun.GetCurrentActivePartIndex(PART_CATEGORY.HANDGUARD), carousel.isOpen));

        // The same by keyboard, where Enter opens a category and equips a part.
        Focus.Set(ScriptedInput.Find("HANDGUARD Label")!.GetComponentInParent<Button>(), show: true);
        // The right arrow steps one on from the part now fitted, so the second round starts from
        // the result of the first. The expected index does not wrap, so two parts must follow the
        // one fitted at the start.
        foreach (int part in (int[])[fitted + 1, fitted + 2])
        {
            Press(KeyCode.Enter);
            Press(KeyCode.RightArrow);
            Press(KeyCode.Enter);
            Assert.Equal((part, false), (Gun.GetCurrentActivePartIndex(PART_CATEGORY.HANDGUARD), carousel.isOpen));
        }
        Press(KeyCode.Escape);
        Assert.Equal(BenchPage.Parts, Workshop.page);
        // Back on the parts page, nothing may stay hidden or see-through from quick build.
        Assert.All(Gun.sceneObject.GetComponentsInChildren<MeshRenderer>(), piece => Assert.True(piece.enabled && piece.sharedMaterial!.color.a == 1));
    }

    [Fact]
    public void A_sight_that_is_taken_off_leaves_nothing_on_any_gun()
    {
        foreach (GunID id in GameTables.GunIds)
        {
            // Guns without a sight category have nothing to take off and are skipped.
            if (GameTables.Shipped.PartKits[id].Category(PART_CATEGORY.SIGHT) is not { } sights) continue;
            GunObject gun = GunManager.instance.SpawnNewGun(id)!;
            GunBuild before = gun.build;
            // The number of renderers before any sight is tried. It is compared after each sight
            // is put on and taken off, so the message can name the one that left something behind.
            int pieces = Pieces();
            for (int sight = 0; sight < sights.GunParts.Count; sight++)
            {
                gun.Show(before.With(PART_CATEGORY.SIGHT, before[PART_CATEGORY.SIGHT] with { Index = sight }));
                gun.Show(before);
                Assert.True(Pieces() == pieces, $"{id}: {sights.GunParts[sight].Name}");
            }
            SceneObject.Destroy(gun.sceneObject);

            int Pieces() => gun.sceneObject.GetComponentsInChildren<MeshRenderer>().Count;
        }
    }

    [Fact]
    public void A_strip_that_slides_away_takes_no_clicks()
    {
        OpenBench();
        player.Tap("Quick Build");
        Until(() => Workshop.quickBuildMode);
        // One frame only, so the strip is still on its way out when its button is clicked.
        online.Game.Advance(1 / 60f);
        Click(At("GRIP Kind"));
        // Index 0 means that the click did not change the category.
        Assert.Equal(0, Workshop.currentActiveGunCategoryIndex);
    }

    [Fact]
    public void No_quick_build_label_covers_another_on_any_gun()
    {
        foreach (GunID gun in GameTables.GunIds)
        {
            // Quick build is opened once per gun and the screen is resized while it is open, so
            // the labels must arrange themselves again for each size.
            OpenQuickBuild(gun);
            foreach ((int width, int height) in ((int, int)[])[(1024, 768), (1280, 720), (2560, 1080)])
            {
                Screen.SetSize(width, height);
                online.Game.Advance(1);
                List<(string Name, Vector2 Min, Vector2 Max)> labels = [.. Workshop.quickBuildLabels.labels.Select(label => AreaOf(label.rect))];
                for (int i = 0; i < labels.Count; i++)
                {
                    (string name, Vector2 min, Vector2 max) = labels[i];
                    // Max with zero leaves the lower corner unchanged only if neither coordinate
                    // is negative: (-5, 10) would become (0, 10) and fail. Min with the screen
                    // size does the same for the upper corner.
                    Assert.True(Vector2.Max(min, default) == min && Vector2.Min(max, Screen.size) == max, $"{gun}: {name} is cut off at {width}x{height}");
                    // Comparing with earlier labels only covers each pair once. Two labels are
                    // clear if they are apart on one axis, and touching is allowed: one that ends
                    // at 180 and one that starts at 180 pass.
                    foreach ((string other, Vector2 low, Vector2 high) in labels.Take(i))
                        Assert.True(min.X >= high.X || max.X <= low.X || min.Y >= high.Y || max.Y <= low.Y,
                            $"{gun}: {name} covers {other} at {width}x{height}");
                }
            }
        }
    }

    [Fact]
    public void Every_part_comes_to_the_front_of_the_carousel_whole_and_in_focus()
    {
        Camera camera = Workshop.activeGunCam;
        CarouselController carousel = Workshop.carouselController;
        foreach ((GunID gun, int width, int height) in ((GunID, int, int)[])[(GunID.M1911, 1024, 768), (GunID.M4, 1280, 720), (GunID.CROSSBOW, 2560, 1080)])
        {
            Screen.SetSize(width, height);
            OpenQuickBuild(gun);
            for (int category = 0; category < Gun.partsCategories.Count; category++)
            {
                Workshop.UpdateBasicBuildModeWithCategoryIndex(category);
                online.Game.Advance(1);
                // On an empty mount none is in front yet.
                Assert.Contains(carousel.sceneObject.GetComponentsInChildren<CarouselItem>(), part => IsInFocus(Measure(part)));
                (_, Vector2 min, Vector2 max) = AreaOf(Workshop.carouselFrame);
                // Runs once per part just to count the steps; which part is in front is decided by
                // the carousel.
                foreach (GunPartData _ in Gun.partsCategories[category].gunParts)
                {
                    carousel.Next();
                    online.Game.Advance(0.5f);
                    // Relies on the carousel's items standing in the same order as the highlight
                    // index counts them.
                    Bounds part = Measure(carousel.sceneObject.GetComponentsInChildren<CarouselItem>().ElementAt(carousel.GetHighlightItemIndex()));
                    // Both corners are taken at the part's nearest depth, where perspective makes
                    // it look largest.
                    Vector2 low = OnScreen(part.Min), high = OnScreen(part.Max with { Z = part.Min.Z });
                    Assert.True(IsInFocus(part) && Vector2.Max(low, min) == low && Vector2.Min(high, max) == high,
                        $"{gun}: {Workshop.quickBuildText.text} is at {low} to {high}, {part.Min.Z} m away");
                }
            }
        }

        // In the camera's space.
        Bounds Measure(CarouselItem slot) => new PartRenderers(slot.itemBody).Measure(camera.worldToCamera) ?? default;
        // The focus distance must lie strictly between the part's nearest and farthest depth, so
        // 0.32 is in focus for a part from 0.30 to 0.34. A slot with nothing to measure gets empty
        // bounds from 0 to 0 and can never be in focus.
        bool IsInFocus(Bounds part) => camera.focusDistance > part.Min.Z && camera.focusDistance < part.Max.Z;
        // Measured bounds are in the camera's space, so a point goes back to world space before it
        // is projected.
        Vector2 OnScreen(Vector3 point) => camera.WorldToScreen(Vector3.Transform(point, camera.transform.localToWorld)).AsVector2();
    }

    /// <summary>
    /// Leaves a bench that is already open, so it can be called gun after gun; if none is open, the
    /// first wait passes once no transition is running. Quick build is switched on but not waited
    /// for, so callers run the game before they measure.
    /// </summary>
    private void OpenQuickBuild(GunID gun)
    {
        if (Workshop.basicBuildMode) Workshop.ExitWorkshop(false);
        Until(() => !Workshop.basicBuildMode && !AreaRouter.instance.IsTransitioning);
        Workshop.PrepEditGun(GunBuild.Default(gun));
        Until(() => Workshop.basicBuildMode && !AreaRouter.instance.IsTransitioning);
        Workshop.ToggleQuickBuildMode(true);
    }

    private static (string Name, Vector2 Min, Vector2 Max) AreaOf(RectTransform element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        return (element.name, corners[0].AsVector2(), corners[2].AsVector2());
    }

    [Theory, InlineData("Reticle Button"), InlineData("Quick Build", "GRIP Label")]
    public void Leaving_the_bench_ends_whichever_page_is_open(params string[] path)
    {
        GameManager.instance.debugMode = true;
        OpenBench();
        // A sight is fitted first because the reticle button is hidden without one; the rest of
        // the path then opens the page under test.
        foreach (string button in (string[])["SIGHT Kind", "Micro dot", .. path]) Tap(button);
        Workshop.ExitWorkshop(true);
        Until(() => AreaRouter.instance is { Current: GameArea.GunSelection, IsTransitioning: false });
        Assert.False(Workshop.camoReticlePlayerCashGoldCanvas.enabled);

        Tap("Build Button");
        Until(() => Workshop.basicBuildMode);
        online.Game.Advance(1);
        // Dragging the gun must turn it again. If the page left open at the exit still took the
        // input, the holder would stay at rest.
        Drag(ScreenPointOf(Gun.transform), new(40, 0));
        Assert.Equal((false, false), (Workshop.activeGunHolder.isAtRest, Workshop.carouselController.isOpen));
    }

    [Fact]
    public void A_trials_grade_counts_at_once_and_is_cleared_on_logout()
    {
        EngagementProfileManager profiles = EngagementProfileManager.instance;
        List<string> counted = [];
        profiles.Trials += (_, gun) => counted.Add(gun);
        profiles.SetCurrentGun(0, 0, "APC");
        profiles.CalculateTrialPerformanceScore(3, 1);
        // Starts the chart's animation, but no frame runs before the check, so the grade must have
        // been counted without waiting for it.
        UIManager.instance.statsRadarChart.ApplyGunStats(GunManager.instance.GetGunData(GunID.APC)!.baseStats, GunID.APC, animateFromZero: true);
        Assert.Equal(["trials_apc"], counted);

        // Switched on so that the log-out has something to clear.
        Workshop.ToggleAutoShowGunTutorial(true);
        online.Online.LogOut("Guest", fromSettings: true).Forget();
        online.Game.Advance(2);
        // The score is asked for the current gun, so the same gun is chosen again before checking
        // that its grade has gone.
        profiles.SetCurrentGun(0, 0, "APC");
        Assert.Equal((false, false), (profiles.CurrentGunHasPerformanceScore(), Workshop.autoShowGunTutorial));
    }

    [Fact]
    public void Parts_rails_finishes_and_reticles_go_into_the_build()
    {
        GameManager.instance.debugMode = true;
        OpenBench();
        Tap("BOTTOM_RAIL Kind");
        Tap("Stub foregrip");
        Workshop.railSlider.value = 1;
        // Going to another category and back makes the slider take its value from the build again.
        Tap("BODY Kind");
        Tap("BOTTOM_RAIL Kind");
        Assert.Equal(1, Workshop.railSlider.value); // a part at its rail's very end stays there
        float end = Gun.build[PART_CATEGORY.BOTTOM_RAIL].Rail;
        Workshop.railSlider.value = 0;
        // The stored position may run against the slider, from 1 to 0 or from 0 to 1, so only the
        // distance between the two ends is compared.
        Assert.Equal(1, MathF.Abs(end - Gun.build[PART_CATEGORY.BOTTOM_RAIL].Rail));

        Tap("BODY Kind");
        Tap("Finish Button");
        Tap("Ceramic Coat");
        Tap("Lower");
        Tap("Zoom In");
        Tap("Colour Code");
        player.Type("12AB34");
        Press(KeyCode.Enter);
        Assert.True(Workshop.camoChanging);
        Workshop.OnCopyColorHex();
        // White replaces the typed colour, so only a working copy and paste can bring 12AB34 back
        // for the check below.
        Workshop.UpdateActiveGunPartColorChange(Color.white);
        Workshop.OnPasteColorHex();
        Press(KeyCode.Escape);
        Press(KeyCode.Escape);
        // The first finish keeps no colour of its own and only the one for the lower is tinted,
        // which shows that the colour went to the chosen piece alone.
        Assert.Equal([new(CamoID.CERAMIC_COAT), new(CamoID.CERAMIC_COAT, "12AB34")], Gun.build[PART_CATEGORY.BODY].Finishes);

        Tap("SIGHT Kind");
        Tap("Micro dot");
        Assert.True(Gun.liveStats.recoil > Gun.baseStats.recoil);
        Tap("Reticle Button");
        Tap("Crosshair");
        // Repeated taps must bring the reticle to a size of exactly 1, the value compared below.
        for (int i = 0; i < 12; i++) Tap("Larger");
        Assert.Equal(new ReticleBuild(ReticleID.CROSSHAIR, "FF0000", 1), Gun.build.Reticle);
        Press(KeyCode.Escape);
        Tap("None");
        Assert.False(Workshop.customizeSightReticleButton.sceneObject.activeSelf);
    }

    [Fact]
    public void A_finish_is_bought_where_it_is_chosen_or_nothing_is_paid()
    {
        online.Get(online.Wallet.UpdateCurrencyUI());
        int cash = online.Wallet.lastUpdatedCashAmt, gold = online.Wallet.lastUpdatedGoldAmt;
        OpenBench();
        Tap("Finish Button");
        // Picks a finish that costs something and that the player can pay for, measured against
        // gold if it is sold for gold and against cash otherwise.
        BasicBuildCamoUI tile = Workshop.gunCamoUIPool.Shown.First(tile => tile.camoData!.unlockPrice > 0
            && tile.camoData.unlockPrice <= (tile.camoData.itemUnlockMethod == ItemUnlockMethod.BUY_WITH_GOLD ? gold : cash));
        CamoData camo = tile.camoData!;
        // The grant is refused after the purchase is confirmed, so both balances and the finish on
        // the gun must be as before.
        online.Faults.Plan("grantItemsToUserNew", Backend.Server.FaultKind.Refuse);
        Workshop.ChooseCamo(tile);
        Tap("Confirm Purchase");
        Until(() => ScriptedInput.ShowsText("Try Again"));
        Assert.Equal((cash, gold, CamoID.DEFAULT),
            (online.Wallet.lastUpdatedCashAmt, online.Wallet.lastUpdatedGoldAmt, Gun.build[PART_CATEGORY.BODY].Finishes[0].Camo));
        online.Game.Advance(1);
        Workshop.ChooseCamo(tile);
        Tap("Confirm Purchase");
        Until(() => ShopManager.instance.itemGainAnimation.isShown);
        // Adding the two balances makes the check hold for either currency: with 1000 cash, 200
        // gold and a price of 150, the sum is 1050 whichever was spent.
        Assert.Equal(cash + gold - camo.unlockPrice, online.Wallet.lastUpdatedCashAmt + online.Wallet.lastUpdatedGoldAmt);
        Assert.Equal(camo.camoID, Gun.build[PART_CATEGORY.BODY].Finishes[0].Camo);
        // The tile is found again by its finish, since the pool may show it on another tile after
        // the purchase.
        Assert.True(Workshop.gunCamoUIPool.Shown.First(own => own.camoData == camo).unlocked);
    }
}
