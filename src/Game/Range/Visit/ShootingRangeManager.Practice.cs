/*
 * Moves the player between the current range's firing positions and drives what can be shot on
 * untimed ranges: practice targets, towers, a rail target and breakables. The step buttons go
 * through OnMoveButton to MoveToTrailPos, whose tween turns the buttons back on when it completes;
 * PlacePlayer kills that tween and jumps instead. ReadyPractice has to run before kills are
 * counted, since it sets the target types and zeroes the counters that OnPracticeKill raises. A
 * pop-up or tower group comes back only after its last member is down.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

// Moving between firing positions, the practice range's targets, and the destruction range's breakables.
public sealed partial class ShootingRangeManager
{
    [NotCloned] private Tween? trailTween;
    private int currentTargetIndex, currentPopCount, currentTowerPopCount;
    /// <summary>How the practice targets move, and where the rail target was sent.</summary>
    private TargetType currentTargetsType;
    [NotCloned] private Transform? distanceMarker;

    /// <summary>Shows the step buttons that apply at the current position.</summary>
    public void UpdateTrailPosBtn()
    {
        bool mayMove = currentShootingRange is { isTimed: false };
        // Without a range, or on a timed one, mayMove is false and both buttons hide; the && also
        // keeps the next line off a null range. With three positions, index 0 shows only "next", 1
        // shows both and 2 only "previous".
        previousTrailPosButton.SetActive(mayMove && currentTrailPosIndex > 0);
        nextTrailPosButton.SetActive(mayMove && currentTrailPosIndex < currentShootingRange!.trailDatas.Count - 1);
        ResetMoveButton();
    }

    private void ResetMoveButton() => sceneNaviButton.interactable = previousTrailPosButton.interactable = nextTrailPosButton.interactable = true;

    private void OnMoveButton(Action move)
    {
        if (currentShootingRange is null || !fpsController.controls.canMove) return;
        if (fpsController.isPVPEvent) PVPEventTrailMove(move); else move();
    }

    /// <summary>
    /// In a duel event a step costs stamina: if SpendStamina returns false, the player stays put.
    /// </summary>
    private void PVPEventTrailMove(Action move) { if (fpsController.SpendStamina()) move(); }
    private void PreviousTrailPos() => MoveToTrailPos(currentTrailPosIndex - 1);
    private void NextTrailPos() => MoveToTrailPos(currentTrailPosIndex + 1);

    private void MoveToTrailPos(int index)
    {
        // ElementAtOrDefault gives null for a negative index or one past the end, so a step off
        // either end changes nothing.
        if (currentShootingRange!.trailDatas.ElementAtOrDefault(index) is not { } trail) return;
        currentTrailPosIndex = index;
        // The buttons stay off during the walk so that a second tween can't start beside the
        // first. UpdateTrailPosBtn turns them on again, and by then the index set above is already
        // the new position.
        sceneNaviButton.interactable = previousTrailPosButton.interactable = nextTrailPosButton.interactable = false;
        Vector3 to = trail.waypoint.position;
        trailTween = fpsControllerHolder.TweenPosition(to, Tweens.SecondsFor(fpsControllerHolder.position, to, trail.speed)).SetEase(trail.animCurve.Evaluate)
            .OnComplete(UpdateTrailPosBtn);
    }

    /// <summary>Puts the player at a firing position at once.</summary>
    public void PlacePlayer(int index)
    {
        // A walk still under way would go on overwriting the position set below. The index isn't
        // checked here, so it must be a valid one for trailDatas.
        trailTween?.Kill();
        currentTrailPosIndex = index;
        Transform start = currentShootingRange!.trailDatas[index].waypoint;
        fpsControllerHolder.SetPositionAndRotation(start.position, start.rotation);
        fpsController.Face(start.rotation);
        // The buttons may still be off from a walk that was cut short above.
        UpdateTrailPosBtn();
    }

    private void OpenNavigation()
    {
        if (fpsController.isReloading) return;
        fpsController.swipeDetector.ResetAll();
        ToggleTopButtons(false);
        ShowKeys(false);
        AudioManager.instance.PlayRangeButton();
        UIManager.instance.ShowNaviUI(enableLoading: false, sceneNaviButton: true);
    }

    private void CloseNavigation()
    {
        // The selector can also be closed outside a visit, when the range's buttons must not
        // appear.
        if (currentShootingRange is null) return;
        ToggleTopButtons(true);
    }

    /// <summary>Closes the range selector when a run or visit ends.</summary>
    private void CloseRangeSelector()
    {
        if (currentShootingRange is not null && UIManager.instance.navigation.Canvas.enabled) UIManager.instance.HideNaviUI();
    }

    /// <summary>Shows or hides the top buttons, which the range selector's gun would overlap.</summary>
    private void ToggleTopButtons(bool shown)
    {
        foreach (Button button in (Button[])[quitShootingRangeButton, sceneNaviButton, keysButton, fpsController.openSettingsButton])
            button.SetActive(shown);
        fpsController.hudGroup.interactable = shown;
    }

    private void ReadyPractice(ShootingRangeObj range)
    {
        // Calls SetTargetsType directly, because ChangeTargetsType does nothing if the type equals
        // the one remembered from an earlier visit, and this range's targets would then not be set
        // up.
        SetTargetsType(range, range.defaultTargetType);
        foreach (ShootingRangeTarget tower in range.towerTargets) tower.ChangeType(TargetType.TOWER_POP);
        ReadyTowerPop();
        range.currentWaveTargetCount = range.targets.Count;
        // Only the mode panel for the default type starts lit; panels of other kinds, such as
        // distance panels, start dark.
        foreach (RangePanel panel in range.panels)
            panel.lamp?.SetActive(panel is TargetModeControl mode && mode.changeTargetsToType == range.defaultTargetType);
    }

    public void UpdateTargetModeControlPanelGraphic(TargetModeControl hit) => Select(hit);
    public void UpdateDistanceTargetControlPanelGraphic(TargetDistanceControl hit) => Select(hit);

    /// <summary>
    /// T limits the change to panels of the same kind, so choosing a distance leaves the mode lamps
    /// alone. The lamp is checked before the loop lights it, so hitting the panel already chosen
    /// makes no sound.
    /// </summary>
    private void Select<T>(T hit) where T : RangePanel
    {
        if (currentShootingRange is not { } range) return;
        if (!hit.lamp!.activeSelf) AudioManager.instance.PlayFireSelector();
        foreach (T panel in range.panels.OfType<T>()) panel.lamp!.SetActive(panel == hit);
    }

    public void MoveDistanceTarget(Transform destination)
    {
        // Hitting the same destination twice is ignored, as are ranges without a rail target.
        if (currentShootingRange is not { distanceTarget: { } carried } range || destination == distanceMarker) return;
        distanceMarker = destination;
        carried.TweenPosition(destination.position, Tweens.SecondsFor(carried.position, destination.position, range.distanceTargetSpeed))
            .SetEase(Ease.InOutSine);
    }

    /// <summary>
    /// Choosing the type already in use is ignored, so it doesn't reset the count of downed
    /// targets.
    /// </summary>
    public void ChangeTargetsType(TargetType type) { if (type != currentTargetsType) SetTargetsType(currentShootingRange!, type); }

    // Also resets the count of downed pop-up targets.
    private void SetTargetsType(ShootingRangeObj range, TargetType type)
    {
        currentTargetsType = type;
        ReadyPop();
        foreach (ShootingRangeTarget target in range.targets) target.ChangeType(type);
    }

    /// <summary>Targets respawn individually; pop-up and tower targets respawn as a group.</summary>
    private void OnPracticeKill(ShootingRangeObj range, ShootingRangeTarget target)
    {
        if (target.currentType == TargetType.TOWER_POP)
        {
            TowerTargetPopped();
            // The kill is counted first, so the last tower sees the full count. With four towers,
            // kills one to three only raise the counter; the fourth makes it 4 and starts the
            // cooldown that raises them all.
            if (AllTowerTargetPopped) target.StartDeadCooldown(() => ResetAllTowerTarget(range));
        }
        else if (target.currentType == TargetType.POP)
        {
            TargetPopped();
            if (AllTargetPopped) target.StartDeadCooldown(() => ResetAllPopTarget(range));
        }
        else target.StartDeadCooldown(() => target.ComeAlive(0));
    }

    private bool AllTowerTargetPopped => currentTowerPopCount >= currentShootingRange!.towerTargets.Count;
    private void TowerTargetPopped() => currentTowerPopCount++;
    private void ReadyTowerPop() => currentTowerPopCount = 0;

    private void ResetAllTowerTarget(ShootingRangeObj range)
    {
        // Zeroed before the towers rise, so that kills in the new round count from the start.
        ReadyTowerPop();
        foreach (ShootingRangeTarget tower in range.towerTargets) tower.ComeAlive(0);
    }

    private void ResetAllPopTarget(ShootingRangeObj range)
    {
        ReadyPop();
        foreach (ShootingRangeTarget target in range.targets) target.ComeAlive(0);
    }

    /// <summary>Spawns a random set of breakables, never the same twice in a row if there is a choice.</summary>
    public void SpawnRandomFractureObject()
    {
        if (currentShootingRange is not { fractureObjSpawnPoint: { } spawnPoint } range) return;
        if (range.lastTarget.IsAlive()) SceneObject.Destroy(range.lastTarget);
        if (range.fractureObjs.Length == 0) return;
        int last = range.fractureObjs.Length - 1, next = Rng.Range(0, range.fractureObjs.Length);
        // Drawing the last index again moves to a neighbour. With four sets, 2 after 2 becomes 3,
        // and 3 after 3 becomes 2. With a single set, Math.Max keeps the index at 0 and the same
        // set returns.
        if (next == currentTargetIndex) next = next < last ? next + 1 : Math.Max(next - 1, 0);
        currentTargetIndex = next;
        range.lastTarget = Assets.Instantiate(range.fractureObjs[next], spawnPoint);
        range.fractureParents = range.lastTarget.GetComponentsInChildren<FractureParent>();
        // Damage 100 is neutral: 200 gives a factor of 2, and having no gun gives 1. The gun must
        // therefore be equipped before the set is spawned.
        foreach (FractureParent thing in range.fractureParents) thing.SetForceMultiplier(currentGun.IsAlive() ? currentGun.liveStats.damage / 100 : 1);
    }

    /// <summary>Lets all breakables of the set fall that are still whole.</summary>
    public void FractureParentsGoToTown()
    {
        // Without a range the loop runs over an empty list. A disabled collider marks a thing that
        // has already broken, and destroyed ones are skipped.
        foreach (FractureParent thing in currentShootingRange?.fractureParents ?? []) if (thing.IsAlive() && thing.col!.enabled) thing.EnablePhysics();
    }
}
