/*
 * Checks how the input receiver locks action maps and copes with actions the asset lacks. Begin
 * registers a small "Player" map and then initializes the receiver, so it has to run before an
 * action is read.
 */
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Framework.Tests;

public class InputReceiverTests
{
    private static void Begin()
    {
        Assets.Register(InputReceiver.MapAddress, () =>
        {
            var map = new InputActionMap("Player");
            // The binding is the action's first letter, so "Zoom" becomes <Keyboard>/Z. Jump is
            // left out, which the second test depends on.
            foreach (string action in new[] { "Zoom", "Attack" }) map.Add(new InputAction(action, "<Keyboard>/" + action[..1]));
            return new InputActionAsset(map);
        });
        InputReceiver.Initialize();
    }

    [Fact]
    public void Two_screens_lock_the_players_map_until_both_are_closed()
    {
        using var game = new HeadlessGame();
        Begin();
        InputActionMap player = InputReceiver.Asset.FindActionMap("Player")!;
        static bool NotPlayer(string map) => map != "Player";
        static bool Nothing(string map) => false;
        InputReceiver.EnableMapPredicate += NotPlayer;
        InputReceiver.DisableMap("Player");
        InputReceiver.EnableMapPredicate += Nothing;
        InputReceiver.EnableMapPredicate -= Nothing;
        // Nothing has been removed again, but NotPlayer still answers false for "Player", so this
        // request must be refused.
        InputReceiver.EnableMap("Player");
        Assert.False(player.enabled);
        InputReceiver.EnableMapPredicate -= NotPlayer;
        InputReceiver.EnableMap("Player");
        // An unknown map name has to be ignored without an exception.
        InputReceiver.EnableMap("No such map");
        Assert.True(player.enabled);
    }

    [Fact]
    public void A_missing_action_does_not_break_the_others()
    {
        using var game = new HeadlessGame();
        Begin();
        Assert.Equal(("Zoom", "Player/Zoom"), (InputReceiver.ZoomAction.name, InputReceiver.Config.GetZoomPath()));
        Assert.Equal("Attack", InputReceiver.AttackAction.name);
        // A missing action still yields an object that is not null, so subscribers need no check;
        // it just stays disabled.
        InputReceiver.JumpAction.performed += _ => { }; // subscribing still works
        Assert.False(InputReceiver.JumpAction.enabled);
    }
}
