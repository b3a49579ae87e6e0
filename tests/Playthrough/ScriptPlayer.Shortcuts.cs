/*
 * Puts the running game straight into a wanted state by setting its singletons, or by writing to
 * the backend's store, instead of playing through the menus. The game must already be started. The
 * string results follow Execute's convention: null means success, and any text fails the script
 * line. Gun texts go through BuildOf, and the chosen build is set before the area that uses it
 * opens. Backend calls return tasks, which Wait completes by running frames.
 */
using System.Globalization;
using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

using static Tolerance.Playthrough.ScriptParser;

namespace Tolerance.Playthrough;

// Shortcuts to states that would take long play or a backend fault to reach.
public sealed partial class ScriptPlayer
{
    /// <summary>The build that the "keep" command remembered.</summary>
    private GunBuild? rememberedBuild;

    /// <summary>Checks that a slot of the current rack shows the remembered build.</summary>
    private string? CheckSlot(int slot)
    {
        // The index counts from zero, so "hangs 1" arrives here as 0. A missing rack or display
        // ends the chain in null and reads as an empty slot. If "keep" has not run, a filled slot
        // counts as another build.
        GunBuild? seen = GunRackManager.instance.currentGunRack?.currentRackStyle.gunSlots[slot].gunDisplay?.build;
        return seen is not null && seen == rememberedBuild ? null : seen is null ? "The slot is empty" : "The slot holds another build";
    }

    /// <summary>
    /// Runs frames while the task is pending, for up to DefaultTimeout. GetResult is reached only
    /// after completion, so it doesn't block, and a failed task throws its exception there. A
    /// timeout and a result of false give the same message.
    /// </summary>
    private static string? Wait(Task<bool> stored) => Until(() => stored.IsCompleted) && stored.GetAwaiter().GetResult() ? null : "It was not stored";

    /// <param name="gun">A gun id, optionally with parts and a final finish: M4, M4+LAUNCHER+DOT_TUBE, M4+GALAXY.</param>
    private static GunBuild BuildOf(string gun)
    {
        string[] words = gun.Split('+');
        // The first word has to be a gun id, or Enum.Parse throws and the script line fails.
        GunID id = Enum.Parse<GunID>(words[0]);
        GunBuild build = GunBuild.Default(id);
        // Parts are looked up by id among all words, so their order in the text doesn't matter.
        // Each category keeps its default part unless a word names another, and a word that names
        // no part of this gun changes nothing here.
        foreach (PartCategoryEntry kind in GameTables.Shipped.PartKits[id].Categories)
            for (int part = 0; part < kind.GunParts.Count; part++)
                if (words.Contains(kind.GunParts[part].Id)) build = build.With(kind.PartCategory, build[kind.PartCategory] with { Index = part });
        // Comes after the parts, because it reads each category's current choice and puts the
        // finish on that. For M4+LAUNCHER+GALAXY, GALAXY colours the launcher too.
        if (Enum.TryParse(words[^1], out CamoID finish))
            foreach (PartCategoryEntry kind in GameTables.Shipped.PartKits[id].Categories)
                build = build.With(kind.PartCategory, build[kind.PartCategory].WithFinish(-1, _ => new(finish)));
        return build;
    }

    private static void TakeGun(string gun) => GunManager.instance.ChosenBuild = BuildOf(gun);

    /// <summary>Opens the simulator as the racks would.</summary>
    private string? OpenSimulator(string gun)
    {
        MainMenuManager.instance.ToggleMainMenuCanvas(false).Forget();
        TakeGun(gun);
        GunSimulatorManager.instance.OpenGunSimulator();
        // Neither call above is awaited. A second of frames gives both time to take effect, and
        // the result is null either way, so a script has to check the screen itself.
        Advance(1);
        return null;
    }

    /// <summary>Opens the proving ground, reloading it if it is open.</summary>
    private static string? OpenGround(string gun)
    {
        TakeGun(gun);
        // If the ground is already open, the way leads through the menu, so that it is left and
        // entered anew. The second trip starts only if the first one succeeded.
        Task<bool> there = AreaRouter.instance.Current == GameArea.ProvingGround ? Again() : AreaRouter.instance.Go(GameArea.ProvingGround);
        return Wait(there) is null ? null : "The proving ground did not open";

        static async Task<bool> Again() => await AreaRouter.instance.Go(GameArea.Menu) && await AreaRouter.instance.Go(GameArea.ProvingGround);
    }

    /// <summary>Opens a range directly, optionally with an event's time limit.</summary>
    private string? OpenRange(string scene, string gun, string? seconds) =>
        OpenRange(Enum.Parse<SceneId>(scene), BuildOf(gun), seconds is null ? null : Number(seconds));

    private string? OpenRange(SceneId scene, GunBuild build, float? seconds)
    {
        // Set before the range opens, and set even when null, so that a limit from an earlier
        // range doesn't carry over.
        ShootingRangeManager.instance.eventTimeLimit = seconds;
        MainMenuManager.instance.ToggleMainMenuCanvas(false).Forget();
        GunManager.instance.ChosenBuild = build;
        ShootingRangeManager.instance.OnOpenShootingRange(scene);
        Advance(1);
        return null;
    }

    /// <summary>Grants currency or gun cards directly in the backend's store.</summary>
    private void Give(string what, int count)
    {
        using Store store = Store.Open(options.Folder, GameTitle.Create(GameTables.Shipped), Clock.UtcNow);
        // Opens the save folder's store separately from the running game. The player is found by
        // the game's current id, so somebody must be logged in.
        store.Write(Clock.UtcNow, change =>
        {
            Player player = change.FindPlayer(PlayFabManager.instance.playerPlayFabID)!;
            // A text that parses as a gun id grants that catalogue item; any other text is taken
            // as a currency for the wallet.
            return Enum.TryParse(what, out GunID gun) ? player.Items.Grant(store.Title.FindItem(CatalogNames.Guns, gun.ToString())!, count).ItemId
                : player.Wallet.Add(what, count).ToString(CultureInfo.InvariantCulture);
        });
        // The write above went past the game, so it must fetch its inventory again. This isn't
        // awaited; the "give" command runs frames afterwards.
        PlayerDataManager.instance.UpdatePlayerInventory().Forget("Refreshing the inventory");
    }

    /// <summary>Grants the first rack's guns and saves the rack.</summary>
    private string? SaveFirstRack()
    {
        GunRackData rack = GunRackManager.instance.activeGunData[0];
        // Every slot of this rack must hold a gun. One that hangs in two slots is granted twice.
        foreach (GunSlotData? slot in rack.gunSlotDatas) Give(slot!.gunSaveData!.gunID!, 1);
        return Wait(PlayFabManager.instance.SaveGunRackData(0, rack));
    }

    /// <summary>Injects a backend fault, or clears all.</summary>
    private static string? PlanFault(string kind, string of)
    {
        // The faults object is null when there is nothing to inject into, and then even "renewal"
        // and "login", which don't use it, are turned down.
        if (PlayFabManager.instance.faults is not { } faults) return "Faults need the local backend";
        switch (kind)
        {
            case "refuse": faults.Plan(of, FaultKind.Refuse); return null;
            case "lose": faults.Plan(of, FaultKind.LoseResponse); return null;
            // Any word but "off" goes offline, also the "*" that Execute passes when the word is
            // missing.
            case "offline": faults.Offline = of != "off"; return null;
            case "latency": faults.Latency = Number(of); return null;
            case "write": faults.FailingWrite = Count(of); return null;
            case "maintenance":
                // The window starts at the game clock's present time: "fault maintenance 30" lasts
                // until 30 minutes later on that clock.
                faults.Maintenance = (Clock.UtcNow, Clock.UtcNow.AddMinutes(Number(of)), "New targets are being set up.");
                return null;
            // Replaces the session's way to log in again with one that yields no reply. It needs
            // an existing session.
            case "renewal": PlayFabManager.instance.session!.LogInAgain = static () => Task.FromResult<Reply<Session>?>(null); return null;
            // Overwrites the stored device id, as if the player had since logged in elsewhere.
            case "login": return Wait(PlayFabManager.instance.UpdateUserData("currentDeviceID", "another device"));
            case "clear": faults.Clear(); return null;
            default: return "There is no such fault";
        }
    }
}
