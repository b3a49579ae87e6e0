/*
 * Collects contradictions between loaded tables instead of stopping at the first. Run calls the
 * checks in a fixed order; the Require helpers append a line to the shared problems list when a
 * condition fails, and Run returns that list, so an empty one means no complaint.
 */
namespace Tolerance;

/// <summary>Cross-table validation, beyond what deserialization enforces. Each error names its file and entry.</summary>
internal sealed partial class TableCheck(GameTables tables)
{
    private readonly List<string> problems = [];

    public IReadOnlyList<string> Run()
    {
        CheckGuns();
        foreach (PartKit kit in tables.PartKits.Values) CheckKit(kit);
        CheckFinishes();
        CheckCrates();
        CheckWallet();
        CheckExchanges();
        CheckFeatured();
        CheckRewards();
        CheckCompetitions();
        return problems;
    }

    private void Require(bool condition, string where, string message)
    {
        if (!condition) problems.Add($"{where}: {message}");
    }

    private void RequireUnique<T>(string where, IEnumerable<T> values)
    {
        // A value present three times still gives one message, since each group is reported once.
        foreach (var duplicate in values.GroupBy(v => v).Where(g => g.Count() > 1)) problems.Add($"{where}: {duplicate.Key} appears twice");
    }

    private void RequireAscending(string where, IEnumerable<int> values, bool strictly = false)
    {
        // Zip pairs each value with its successor: 5, 5, 3 gives (5, 5) and (5, 3). The second
        // pair is reported, the first only if strictly is set.
        foreach ((int before, int after) in values.Zip(values.Skip(1)))
            Require(after > before || (!strictly && after == before), where, $"{after} after {before}: the list must be ascending");
    }

    private void RequirePayout(string where, IReadOnlyList<PayoutEntry> payout)
    {
        Require(payout.Count > 0, where, "pays nothing");
        foreach (PayoutEntry line in payout)
        {
            bool refers = line.PayoutType switch
            {
                PAYOUT.GUNS => line is { GunData: not null, PayoutAmount: > 0 },
                PAYOUT.CAMO => line.CamoData != null,
                PAYOUT.RETICLE => line.ReticleData != null,
                PAYOUT.OTHER => false,
                _ => line.PayoutAmount > 0,
            };
            Require(refers, where, $"a {line.PayoutType} line that pays nothing");
        }
    }

    /// <summary>
    /// NumberStyles.None admits digits only, so "-5", "1,000" and " 600" fail to parse, as does a
    /// number beyond int; "0" parses but fails the second test.
    /// </summary>
    private void RequirePrice(string where, OfferEntry offer) =>
        Require(int.TryParse(offer.ItemPrice, NumberStyles.None, CultureInfo.InvariantCulture, out int price) && price > 0,
            where, $"\"{offer.ItemPrice}\" is not a valid price");
}
