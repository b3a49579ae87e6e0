/*
 * Serves title data, which is shared by the whole game, and the records kept for each player. Read
 * shows the caller all of their own records but only the public ones of another player. Write
 * applies a small batch of changes to the caller's records and then raises the account's data
 * version, which Read uses to skip sending data the client already has.
 */
using System.Text;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

internal static class DataOperations
{
    /// <summary>
    /// The value limit counts UTF-8 bytes, while the key limit counts chars: a value of 150,000
    /// "é", at two bytes each, just fits.
    /// </summary>
    private const int MaxKeys = 10, MaxKeyLength = 100, MaxValueBytes = 300_000;

    public static GetTitleDataResult TitleData(OperationContext call, GetTitleDataRequest request)
    {
        var result = new GetTitleDataResult();
        // No key list means all keys, while an empty list yields nothing. Unknown keys are left
        // out without an error, and each value is computed for the time of the call.
        foreach (string key in request.Keys ?? [.. call.Title.Data.Keys])
            if (call.Title.Data.TryGetValue(key, out var value)) result.Data[key] = value(call.UtcNow);
        return result;
    }

    public static GetUserDataResult Read(OperationContext call, GetUserDataRequest request)
    {
        Player player = call.PlayerOrCaller(request.PlayFabId);
        bool own = player.Id == call.Player.Id;
        var result = new GetUserDataResult { DataVersion = Version(player) };
        // A client that is up to date gets the version and no data: at version 7, sending 7
        // returns no records, while sending 6 returns all that were asked for, not just the
        // changed ones.
        if (result.DataVersion <= request.IfChangedFromDataVersion) return result;

        // A requested key without a record comes back as null here and is skipped in the loop.
        IEnumerable<StoredRecord?> records = request.Keys?.Select(player.Data.Find) ?? player.Data.All();
        foreach (StoredRecord? record in records)
            if (record is not null && (own || record.IsPublic))
                result.Data[record.Key] = new()
                {
                    Value = record.Value,
                    LastUpdated = record.Updated,
                    Permission = record.IsPublic ? UserDataPermission.Public : UserDataPermission.Private,
                };
        return result;
    }

    public static UpdateUserDataResult Write(OperationContext call, UpdateUserDataRequest request)
    {
        Dictionary<string, string?> data = request.Data ?? [];
        List<string> removed = request.KeysToRemove ?? [];
        // Writes and removals share the limit, so 6 written and 5 removed keys are refused. A key
        // in both lists counts twice and ends up removed, as removals run last.
        OperationContext.Require(data.Count + removed.Count <= MaxKeys, BackendErrorCode.TooManyKeys, $"One write takes at most {MaxKeys} keys");

        Player player = call.Player;
        // Checks and writes alternate, so when a later key is refused the earlier ones are already
        // written, and undoing them is left to the transaction.
        foreach ((string name, string? value) in data)
        {
            string key = CheckKey(name);
            if (value is null) player.Data.Remove(key);
            else
            {
                OperationContext.Require(Encoding.UTF8.GetByteCount(value) <= MaxValueBytes,
                    BackendErrorCode.DataLengthExceeded, $"The value of {key} is too long");
                OperationContext.Require(!value.Contains('\0'), BackendErrorCode.InvalidParams, $"The value of {key} holds a NUL character"); // see Salvage
                // The title's filter may replace the value; a null from it keeps what the client
                // sent. One permission applies to all the values in the request.
                player.Data.Write(key, call.Title.DataFilter?.Invoke(player, key, value) ?? value, request.Permission == UserDataPermission.Public);
            }
        }
        foreach (string name in removed) player.Data.Remove(CheckKey(name));
        // Raised once per request, however many keys it has, and before Version is read below, so
        // the client receives the new number.
        player.Database.Run("UPDATE accounts SET data_version = data_version + 1 WHERE player = ?1", player.Id);
        return new() { DataVersion = Version(player) };
    }

    /// <summary>
    /// Returns the trimmed key, which callers must use in place of the raw name so that writes and
    /// removals reach the same record.
    /// </summary>
    private static string CheckKey(string? name)
    {
        string key = name?.Trim() ?? "";
        OperationContext.Require(key.Length > 0 && key[0] != '!', BackendErrorCode.InvalidParams, "A key must not be empty or begin with !");
        OperationContext.Require(key.Length <= MaxKeyLength, BackendErrorCode.KeyLengthExceeded, "A key is too long");
        return key;
    }

    private static uint Version(Player player) =>
        (uint)player.Database.Number("SELECT data_version FROM accounts WHERE player = ?1", player.Id);
}
