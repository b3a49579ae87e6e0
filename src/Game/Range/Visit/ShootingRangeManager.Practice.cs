using System.Numerics;

namespace Tolerance.Game;

// Moving between firing positions, the practice range's targets, and the destruction range's breakables.
public sealed partial class ShootingRangeManager
{
    [NotCloned] private Tween? trailTween;
    private int currentTargetIndex = -1, currentPopCount, currentTowerPopCount;

    /// <summary>Shows the step buttons that apply at the current position.</summary>
    public void UpdateTrailPosBtn()
    {
        bool mayMove = currentShootingRange is { isTimed: false };
        previousTrailPosButton.SetActive(mayMove && currentTrailPosIndex > 0);
        nextTrailPosButton.SetActive(mayMove && currentTrailPosIndex < currentShootingRange!.trailDatas.Count - 1);
        sceneNaviButton.interactable = previousTrailPosButton.interactable = nextTrailPosButton.interactable = true;
    }

    private void OnMoveButton(Action move)
    {
        if (currentShootingRange is null || !fpsController.controls.canMove) return;
        if (fpsController.isPVPEvent) PVPEventTrailMove(move); else move();
    }

    private void PVPEventTrailMove(Action move) { if (fpsController.SpendStamina()) move(); }
    private void PreviousTrailPos() => MoveToTrailPos(currentTrailPosIndex - 1);
    private void NextTrailPos() => MoveToTrailPos(currentTrailPosIndex + 1);

    private void MoveToTrailPos(int index)
    {
        if (currentShootingRange!.trailDatas.ElementAtOrDefault(index) is not { } trail) return;
        currentTrailPosIndex = index;
        sceneNaviButton.interactable = previousTrailPosButton.interactable = nextTrailPosButton.interactable = false;
        Vector3 to = trail.waypoint.position;
        trailTween = fpsControllerHolder.TweenPosition(to, Tweens.SecondsFor(fpsControllerHolder.position, to, trail.speed)).SetEase(trail.animCurve.Evaluate)
            .OnComplete(UpdateTrailPosBtn);
    }

    private void OpenNavigation()
    {
        if (fpsController.isReloading) return;
        fpsController.swipeDetector.ResetAll();
        ToggleTopButtons(false);
        AudioManager.instance.PlayRangeButton();
        UIManager.instance.ShowNaviUI(enableLoading: false, sceneNaviButton: true);
    }

    private void CloseNavigation()
    {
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
        foreach (Engine.UI.Button button in (Engine.UI.Button[])[quitShootingRangeButton, sceneNaviButton, keysButton, fpsController.openSettingsButton])
            button.SetActive(shown);
    }

    private void ReadyPractice(ShootingRangeObj range)
    {
        ChangeTargetsType(range.defaultTargetType);
        foreach (ShootingRangeTarget tower in range.towerTargets) tower.ChangeType(TargetType.TOWER_POP);
        (currentTowerPopCount, range.currentWaveTargetCount) = (0, range.targets.Count);
        foreach (RangePanel panel in range.panels)
            panel.lamp?.SetActive(panel is TargetModeControl mode && mode.changeTargetsToType == range.defaultTargetType);
    }

    /// <returns>Whether the panel was off before.</returns>
    public bool UpdateTargetModeControlPanelGraphic(TargetModeControl hit) => Select(hit);
    /// <returns>Whether the panel was off before.</returns>
    public bool UpdateDistanceTargetControlPanelGraphic(TargetDistanceControl hit) => Select(hit);

    private bool Select<T>(T hit) where T : RangePanel
    {
        if (currentShootingRange is not { } range || hit.lamp!.activeSelf) return false;
        foreach (T panel in range.panels.OfType<T>()) panel.lamp!.SetActive(panel == hit);
        AudioManager.instance.PlayFireSelector();
        return true;
    }

    public void MoveDistanceTarget(Transform destination)
    {
        if (currentShootingRange is not { distanceTarget: { } carried } range) return;
        carried.TweenPosition(destination.position, Tweens.SecondsFor(carried.position, destination.position, range.distanceTargetSpeed))
            .SetEase(Ease.InOutSine);
    }

    // Also resets the count of downed pop-up targets.
    public void ChangeTargetsType(TargetType type)
    {
        ReadyPop();
        foreach (ShootingRangeTarget target in currentShootingRange!.targets) target.ChangeType(type);
    }

    /// <summary>Targets respawn individually; pop-up and tower targets respawn as a group.</summary>
    private void OnPracticeKill(ShootingRangeObj range, ShootingRangeTarget target)
    {
        if (target.currentType == TargetType.TOWER_POP)
        {
            if (++currentTowerPopCount < range.towerTargets.Count) return;
            target.StartDeadCooldown(() => ResetAllTowerTarget(range));
        }
        else if (target.currentType == TargetType.POP)
        {
            TargetPopped();
            if (AllTargetPopped) target.StartDeadCooldown(() => ResetAllPopTarget(range));
        }
        else target.StartDeadCooldown(() => target.ComeAlive(0));
    }

    private void ResetAllTowerTarget(ShootingRangeObj range)
    {
        currentTowerPopCount = 0;
        foreach (ShootingRangeTarget tower in range.towerTargets) tower.ComeAlive(0);
    }

    private void ResetAllPopTarget(ShootingRangeObj range)
    {
        ReadyPop();
        foreach (ShootingRangeTarget target in range.targets) target.ChangeType(TargetType.POP);
    }

    /// <summary>Spawns a random set of breakables, never the same twice in a row if there is a choice.</summary>
    public void SpawnRandomFractureObject()
    {
        if (currentShootingRange is not { fractureObjSpawnPoint: { } spawnPoint } range || range.fractureObjs.Length == 0) return;
        foreach (Transform old in spawnPoint.Children.ToArray()) SceneObject.Destroy(old.sceneObject);
        int next = Rng.Range(0, range.fractureObjs.Length);
        if (next == currentTargetIndex) next = (next + 1) % range.fractureObjs.Length;
        currentTargetIndex = next;
        foreach (IDestructible thing in Assets.Instantiate(range.fractureObjs[next], spawnPoint).GetComponentsInChildren<IDestructible>())
            thing.SetForceMultiplier(currentGun.IsAlive() ? currentGun.liveStats.damage / 100 : 1);
    }
}
