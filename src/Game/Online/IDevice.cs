namespace Tolerance.Game.Online;

/// <summary>The machine the game runs on, as the online side knows it.</summary>
public interface IDevice
{
    /// <summary>Names this machine and opens its guest account. It outlives a log-out.</summary>
    string uniqueIdentifier { get; }
    bool hasNetwork { get; }

    /// <summary>A credential from protected storage, or none.</summary>
    string? ReadSecret(string name);
    /// <summary>Keeps a credential; null removes it.</summary>
    void WriteSecret(string name, string? value);
}
