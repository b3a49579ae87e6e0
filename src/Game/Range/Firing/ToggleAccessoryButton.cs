using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Toggles the gun's flashlight or laser, or fires its launcher.</summary>
public sealed class ToggleAccessoryButton : Component
{
    public Button button = null!;
    public Icon buttonImg = null!;
    public int currentCycleIndex { get; private set; }
    [NotCloned] private GunPartData? accessory;
    [NotCloned] private ShootingSystem? shooter;
    private List<GunAccessoryToggleCycle> accessoryDataCycle = [];

    protected override void Awake() => button.onClick.AddListener(OnClickButton);

    /// <summary>Assigns a button to each usable accessory on the gun's rails.</summary>
    public static void AssignActiveGunAccessoriesToButton(ToggleAccessoryButton[] buttons, GunObject gun, ShootingSystem shooter)
    {
        foreach (ToggleAccessoryButton button in buttons) button.Reset();
        int next = 0;
        foreach (PART_CATEGORY rail in (PART_CATEGORY[])[PART_CATEGORY.TOP_RAIL, PART_CATEGORY.SIDE_RAIL, PART_CATEGORY.BOTTOM_RAIL])
        {
            if (next == buttons.Length) return;
            if (gun.GetCurrentActiveGunPartData(rail) is { } part && (part.isAccessoryPart || part.secondaryFireMode)) buttons[next++].Assign(part, shooter);
        }
    }

    public void Assign(GunPartData gunPartData, ShootingSystem owner)
    {
        (accessory, shooter, accessoryDataCycle, currentCycleIndex) = (gunPartData, owner, gunPartData.accessoryPartCycle, 0);
        // The icon shows the function, since the parts look alike at this size.
        buttonImg.icon = gunPartData switch
        {
            { secondaryFireMode: true } => "launcher",
            { laserObj: null } => "light",
            { flashlightObj: null } => "laser",
            _ => "light_laser",
        };
        sceneObject.SetActive(true);
        ToggleGunAccessory();
    }

    /// <summary>Unassigns and hides the button.</summary>
    public void Reset()
    {
        (accessory, accessoryDataCycle) = (null, []);
        sceneObject.SetActive(false);
    }

    public void OnClickButton()
    {
        if (accessory is null || !shooter.IsAlive()) return;
        AudioManager.instance.PlayRubber();
        if (accessory.secondaryFireMode) { shooter.OnSecondaryFire(); return; }
        currentCycleIndex = accessoryDataCycle.Count > 0 ? (currentCycleIndex + 1) % accessoryDataCycle.Count : 0;
        ToggleGunAccessory();
    }

    private void ToggleGunAccessory()
    {
        if (currentCycleIndex < accessoryDataCycle.Count)
            foreach (GunAccessoryToggleState state in accessoryDataCycle[currentCycleIndex].cycleState) state.accessoryObj.SetActive(state.toggleState);
        button.highlighted = currentCycleIndex > 0;
    }
}
