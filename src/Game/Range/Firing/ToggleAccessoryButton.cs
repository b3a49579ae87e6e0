using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Steps through the states of a flashlight or laser, or fires a launcher. Hidden while the gun has no accessory for it.</summary>
public sealed class ToggleAccessoryButton : Component
{
    public Button button = null!;
    public Icon buttonImg = null!;
    /// <summary>The accessory's place on the gun, or -1.</summary>
    public int assignedIndex { get; private set; } = -1;
    public int currentCycleIndex { get; private set; }
    [NotCloned] private ShootingSystem? shooter;
    private int steps;
    private bool secondaryFire;

    protected override void Awake() => button.onClick.AddListener(OnClickButton);

    public void Assign(int index, GunPartData gunPartData, ShootingSystem owner)
    {
        (assignedIndex, shooter, steps, secondaryFire) = (index, owner, gunPartData.accessoryPartCycle.Count, gunPartData.secondaryFireMode);
        buttonImg.icon = gunPartData.buttonIcon;
        sceneObject.SetActive(true);
    }

    public void Reset()
    {
        (assignedIndex, currentCycleIndex, steps, button.highlighted) = (-1, 0, 0, false);
        sceneObject.SetActive(false);
    }

    public void OnClickButton()
    {
        if (assignedIndex < 0 || !shooter.IsAlive()) return;
        AudioManager.instance.PlayRubber();
        currentCycleIndex = steps > 0 ? (currentCycleIndex + 1) % steps : 0;
        button.highlighted = currentCycleIndex > 0;
        shooter.ToggleGunAccessory(assignedIndex, currentCycleIndex, secondaryFire);
    }
}
