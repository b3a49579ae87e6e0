namespace Tolerance.Backend.Wire;

public sealed class GetTitleDataRequest
{
    /// <summary>None asks for all.</summary>
    public List<string>? Keys { get; set; }
}

public sealed class GetTitleDataResult
{
    public Dictionary<string, string> Data { get; set; } = [];
}

public sealed class GetUserDataRequest
{
    public string? PlayFabId { get; set; }
    public List<string>? Keys { get; set; }
    public uint? IfChangedFromDataVersion { get; set; }
}

/// <summary>Of another player only public keys come back. A missing key is simply absent.</summary>
public sealed class GetUserDataResult
{
    public Dictionary<string, UserDataRecord> Data { get; set; } = [];
    public uint DataVersion { get; set; }
}

public sealed class UserDataRecord
{
    public string Value { get; set; } = "";
    public DateTime LastUpdated { get; set; }
    public UserDataPermission? Permission { get; set; }
}

[JsonConverter(typeof(JsonStringEnumConverter<UserDataPermission>))]
public enum UserDataPermission { Private, Public }

/// <summary>One write, which counts as a whole. A null value removes its key. Permission covers every key named here.</summary>
public sealed class UpdateUserDataRequest
{
    public Dictionary<string, string?>? Data { get; set; }
    public List<string>? KeysToRemove { get; set; }
    public UserDataPermission? Permission { get; set; }
}

public sealed class UpdateUserDataResult
{
    public uint DataVersion { get; set; }
}
