/*
 * Drives the profile page through taps and key presses and checks that picture choices survive a
 * restart and that closing the name dialog returns the keyboard focus.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game.Tests.Shell;

public sealed class ProfilePageTests : MenuGame
{
    [Fact]
    public void A_chosen_avatar_and_frame_are_kept()
    {
        // The next upgrade brings the second frame.
        online.Change(static player => player.Statistics.Set(StatisticNames.PlayerLevel, 4));
        Assert.True(online.Get(online.Online.UpgradeGun(GunManager.instance.GetGunReferenceData(GunID.APC)!.itemInstanceID, 1)));
        AvatarManager pictures = AvatarManager.instance;
        Tap("Profile Button");
        // The picture is highlighted directly in the spawned list, and the Use button then applies
        // whatever is highlighted, so the order matters.
        pictures.SetHighlightButton(pictures.spawnedAvatarUI[2]);
        Tap("Use Button");
        Tap("Frame Tab");
        pictures.SetHighlightFrame(pictures.spawnedFrameUI[1]);
        Tap("Use Button");
        Restart();
        // Both indexes count from zero: avatar 2 is the third picture, frame 1 the second.
        Assert.Equal((2, 1), (online.Online.avatarIndex, online.Online.frameIndex));
    }

    [Fact]
    public void After_the_name_dialog_a_keyboard_player_is_back_on_its_button()
    {
        Tap("Profile Button");
        Tap("Name Tab");
        Press(KeyCode.DownArrow); // shows the focus on the tab
        Press(KeyCode.DownArrow);
        Press(KeyCode.Enter);
        Press(KeyCode.Escape);
        online.Game.Advance(0.5f);
        Assert.Equal(("Rename Button", true), (Focus.current?.name, Focus.visible));
    }
}
