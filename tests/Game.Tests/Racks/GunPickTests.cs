/*
 * Taps through the menus from the racks to a duel or a contest entry, and checks where the player
 * ends up and what it cost. Tests that need a gun call HangGun first, which saves one and restarts
 * the game. Faults and latency are set only after that, so they hit the step under test and not
 * the setup.
 */
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Racks;

/// <summary>Picking a gun from the racks for a contest or a duel, with a slow or failing backend.</summary>
public sealed class GunPickTests : MenuGame
{
    private static int FreeDuels => PlayerDataManager.instance.lastUpdatedFreePVPEntryAmt;

    private void HangGun()
    {
        Assert.True(online.Get(online.Online.UpdateUserData(new() { ["EventUnlocked"] = "true",
            ["Rack_0"] = new GunRackData { unlocked = true, gunSlotDatas = [GunBuild.Default(GunID.APC).Save(0)] }.ToJson() })));
        // The rack was saved without going through the menus, so the game starts again to load it.
        Restart();
    }

    private void OpenDuels()
    {
        Tap("PVP Button");
        // Waits for the count as well as the page, since the tests expect it to go from 2 to 1.
        Until(() => AreaRouter.instance.Current == GameArea.Duels && ScriptedInput.ShowsText(CompetitionText.FreeEntries(2)));
    }

    [Fact]
    public void A_duel_on_a_slow_service_begins_and_costs_one_entry()
    {
        HangGun();
        online.Faults.Latency = 2;
        OpenDuels();
        Tap("Fight");
        Tap("Slot 1");
        Until(() => AreaRouter.instance.Current == GameArea.Range && FreeDuels == 1);
    }

    [Fact]
    public void A_refused_duel_returns_to_its_page_and_costs_no_entry()
    {
        HangGun();
        OpenDuels();
        Tap("Fight");
        // Meant for the first pick only; the second one below must go through and use an entry.
        online.Faults.Plan("EnterDuel", FaultKind.Refuse);
        Tap("Slot 1");
        Until(() => AreaRouter.instance is { Current: GameArea.Duels, IsTransitioning: false });
        Assert.Equal(2, FreeDuels);
        Tap("Fight");
        Tap("Slot 1");
        Until(() => AreaRouter.instance.Current == GameArea.Range && FreeDuels == 1);
    }

    private void NameForContest(string name)
    {
        Tap("Contest Racks");
        Tap("Slot 1");
        Until(() => ContestManager.instance.submitGunButton.interactable);
        player.Type(name);
    }

    [Theory, InlineData(FaultKind.Refuse), InlineData(FaultKind.LoseRequest), InlineData(FaultKind.LoseResponse)]
    public void A_contest_entry_arrives_by_itself_or_keeps_its_name_for_another_try(FaultKind fault)
    {
        HangGun();
        Tap("Build contest Button");
        NameForContest("Dry Season");
        online.Faults.Plan("EnterContest", fault);
        Tap("Submit Entry");
        // Only a refusal needs a second tap; after a lost request or response the entry must
        // arrive by itself. The name is not typed again, so finding "Dry Season" in the entry
        // shows that it was kept.
        if (fault == FaultKind.Refuse)
        {
            Until(() => ScriptedInput.ShowsText("Try again"));
            Tap("Submit Entry");
        }
        Until(() => ScriptedInput.ShowsText("Your gun is entered"));
        Until(() => AreaRouter.instance.Current == GameArea.Contest && ContestManager.instance.playerOwnEntry?.GunName == "Dry Season");
    }

    [Fact]
    public void A_gun_that_is_named_as_the_contest_ends_is_not_entered_for_the_next_theme()
    {
        HangGun();
        Tap("Build contest Button");
        NameForContest("Dry Season");
        // Lands one second past the end: with two hours left, the clock moves by 2:00:01. The gun
        // was named under the old theme, so submitting it must lead to a new pick.
        Clock.Move(ContestManager.instance.TimeUntilContestEnds() + TimeSpan.FromSeconds(1));
        Tap("Submit Entry");
        Until(() => ScriptedInput.ShowsText("Pick a gun for the new theme"));
        Assert.False(ContestManager.instance.gunSubmit);
        NameForContest("Wet Season");
        Tap("Submit Entry");
        Until(() => ScriptedInput.ShowsText("Your gun is entered"));
        Until(() => ContestManager.instance.playerOwnEntry?.GunName == "Wet Season");
    }

    [Fact]
    public void A_player_without_saved_guns_goes_to_build_one()
    {
        // HangGun is not called here, so there is no saved gun to pick and Fight has to offer
        // building one.
        OpenDuels();
        Tap("Fight");
        Tap("Build First Gun");
        Until(() => AreaRouter.instance.Current == GameArea.GunSelection);
    }
}
