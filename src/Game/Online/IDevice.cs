namespace Tolerance.Game.Online;

/// <summary>Device services for the online code: identifier, connectivity and secret storage.</summary>
public interface IDevice
{
    /// <summary>Identifies this machine and its guest account. Survives a logout.</summary>
    string uniqueIdentifier { get; }
    bool hasNetwork { get; }

    /// <summary>A credential from protected storage, or null.</summary>
    string? ReadSecret(string name);
    /// <summary>Stores a credential; null removes it.</summary>
    void WriteSecret(string name, string? value);
}
