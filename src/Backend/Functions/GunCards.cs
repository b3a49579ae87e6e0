using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>
/// Gun levels and cards. Cards are credited in the transaction that grants them, and the surplus cards of a crate are refunded. The client's later report is
/// only checked against that; it credits nothing.
/// </summary>
internal sealed class GunCards(GameTables tables)
{
    public void AddTo(Title title)
    {
        title.ItemGranted = Credit;
        title.BundleOpened = RefundSurplus;
        title.Functions[FunctionNames.IncreaseGunItemCount] = Confirm;
        title.Functions[FunctionNames.IncreaseGunListItemCount] = ConfirmList;
        title.Functions[FunctionNames.SetItemCustomData] = SetData;
        title.Functions[FunctionNames.UpgradeGun] = Upgrade;
    }

    private static void Credit(Player player, ItemInstance gun)
    {
        if (gun.ItemClass != ItemClasses.Gun) return;
        int added = gun.UsesIncrementedBy ?? 1;
        (int level, int cards) = Read(gun);
        Write(player, gun, level, cards + added);
        player.SetCount(UnreportedKey(gun.ItemId), (player.Count(UnreportedKey(gun.ItemId)) ?? 0) + added);
    }

    /// <summary>Pays for the pulled cards that their gun can't use. Offers refund nothing: some would pay back more than they cost.</summary>
    private void RefundSurplus(Player player, CatalogItem bundle, IEnumerable<ItemInstance> contents)
    {
        if (bundle.CatalogVersion != CatalogNames.Guns) return;
        foreach (ItemInstance gun in contents)
        {
            if (gun.CustomData is null) continue; // a first copy
            GunID id = Enum.Parse<GunID>(gun.ItemId);
            (int level, int cards) = Read(gun);
            int surplus = tables.SurplusCards(id, level, cards, gun.UsesIncrementedBy ?? 1);
            player.Wallet.Add(CurrencyCodes.Gold, surplus * tables.Crates.RefundOf(tables.Gun(id).Crate));
        }
    }

    private static JsonNode? Confirm(FunctionContext c) =>
        Confirm(c, c.Arguments.Text("itemID"), c.Arguments.Number("amtAdded", min: 1)) ? null : RefuseCards(c);

    private static JsonNode? ConfirmList(FunctionContext c) =>
        c.Arguments.Numbers("itemID", min: 1).All(gun => Confirm(c, gun.Key, gun.Value)) ? null : RefuseCards(c);

    private static bool Confirm(FunctionContext c, string gun, int amount)
    {
        if (c.Player.Count(UnreportedKey(gun)) is not { } credited || amount > credited) return false;
        c.Player.SetCount(UnreportedKey(gun), credited - amount);
        return true;
    }

    private static JsonNode? RefuseCards(FunctionContext c) => c.Refuse(RefusalCode.NotAllowed, "No such cards were granted");

    /// <summary>Stores a gun's rack position, or checks the first card report for a new gun.</summary>
    private static JsonNode? SetData(FunctionContext c)
    {
        if (RequestedGun(c) is not { } gun) return c.Refuse(RefusalCode.Unknown, "No such gun");
        if (c.Arguments.OptionalText("level") is { } level)
        {
            bool right = level == "1" && int.TryParse(c.Arguments.Text("itemCount"), CultureInfo.InvariantCulture, out int cards) && cards > 0
                && Confirm(c, gun.ItemId, cards);
            return right ? null : RefuseCards(c);
        }
        c.Player.Items.SetData(gun, ("RackIndex", Index("RackIndex")), ("SlotIndex", Index("SlotIndex")));
        return null;

        string Index(string name) => c.Arguments.Number(name, max: 99).ToString(CultureInfo.InvariantCulture);
    }

    private JsonNode? Upgrade(FunctionContext c)
    {
        if (RequestedGun(c) is not { } gun) return c.Refuse(RefusalCode.Unknown, "No such gun");
        (int level, int cards) = Read(gun);
        IReadOnlyList<LevelStep> steps = tables.Levels(Enum.Parse<GunID>(gun.ItemId));
        if (level >= steps.Count) return c.Refuse(RefusalCode.NotNow, "The gun is at its highest level");
        LevelStep step = steps[level];
        // A client that missed the response to its last upgrade must not buy the next level by accident.
        if (c.Arguments.Number("gunLevel") != level) return c.Refuse(RefusalCode.NotNow, $"The gun is at level {level}");
        if (c.Arguments.Number("upgradeCardCost") != step.Cards) return c.Refuse(RefusalCode.WrongPrice, $"The upgrade takes {step.Cards} cards");
        if (cards < step.Cards) return c.Refuse(RefusalCode.NotEnoughCards, "Not enough cards");
        if (!c.Player.Wallet.TryTake(CurrencyCodes.Cash, step.Cash)) return c.Refuse(RefusalCode.NotEnoughCash, "Not enough cash");

        Write(c.Player, gun, level + 1, cards - step.Cards);
        int playerLevel = (c.Player.Statistics.Get(StatisticNames.PlayerLevel) ?? 1) + 1;
        c.Player.Statistics.Set(StatisticNames.PlayerLevel, playerLevel);
        ProfilePictures.Unlock(c.Player, tables, playerLevel);
        return new JsonObject { ["level"] = level + 1, ["itemCount"] = cards - step.Cards };
    }

    private static ItemInstance? RequestedGun(FunctionContext c) =>
        c.Player.Items.FindInstance(c.Arguments.Text("itemInstanceID")) is { ItemClass: ItemClasses.Gun } gun ? gun : null;

    /// <summary>A missing or damaged value counts as a new gun's.</summary>
    public static (int Level, int Cards) Read(ItemInstance gun) => (Read(gun, "level", 1), Read(gun, "itemCount", 0));

    private static int Read(ItemInstance gun, string key, int missing) =>
        int.TryParse(gun.CustomData?.GetValueOrDefault(key), CultureInfo.InvariantCulture, out int number) ? number : missing;

    private static void Write(Player player, ItemInstance gun, int level, int cards) => player.Items.SetData(gun,
        ("level", level.ToString(CultureInfo.InvariantCulture)), ("itemCount", cards.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Key of the count of credited cards that the client has not reported yet.</summary>
    private static string UnreportedKey(string gun) => "CardsToReport:" + gun;
}
