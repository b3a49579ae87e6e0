using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Game;

// The fire button and its keys. The left mouse button operates parts here, so Space also fires unless it is bound to another action.
public sealed partial class GunSimulatorManager
{
    private static readonly string[] OtherActions = ["Reload", "Switch Fire Mode", "Accessory 1", "Accessory 2", "Accessory 3"];

    /// <summary>The mouse button that Fire is bound to, except the left one.</summary>
    private int? fireMouseButton;
    private bool firesByMouse;

    private void BindFireKey()
    {
        string fire = InputReceiver.AttackAction.bindings[0].effectivePath;
        bool spaceIsFree = !OtherActions.Any(static action =>
            ControlPath.KeyOf(InputReceiver.Asset.FindAction("Player/" + action)!.bindings[0].effectivePath) == KeyCode.Space);
        (shootButton.shortcut, shootButton.altShortcut) = (ControlPath.KeyOf(fire), spaceIsFree ? KeyCode.Space : KeyCode.None);
        fireMouseButton = KeyHint.SecondaryButtonOf(fire);
        bool hasOwnKey = shootButton.shortcut != KeyCode.None || fireMouseButton is not null;
        shootKeyText.text = ControlPath.DisplayName(hasOwnKey || !spaceIsFree ? fire : ControlPath.Of(KeyCode.Space));
    }

    private void PollFireButton()
    {
        if (fireMouseButton is not { } button) return;
        bool fires = (firesByMouse ? Input.GetMouseButton(button) : Input.GetMouseButtonDown(button)) && Focus.CanReach(shootButton);
        if (fires == firesByMouse) return;
        firesByMouse = fires;
        if (fires) PullTrigger(); else ReleaseTrigger();
    }

    private void PullTrigger() { if (shootButton.interactable) shootingController.OnShootButtonDown(); }
    private void ReleaseTrigger() => shootingController.OnShootButtonUp();
}
