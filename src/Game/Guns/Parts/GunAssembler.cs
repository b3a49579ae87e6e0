namespace Tolerance.Game.Guns;

/// <summary>
/// The rules by which a gun is put together, for models in the scene and for drawings alike. Parts come in the order of the gun's
/// categories; each hangs on the last socket of its category's name that a part before it offers.
/// </summary>
public abstract class GunAssembler<TPart, TSocket> where TSocket : class
{
    private readonly Dictionary<string, TSocket> offered = [];

    /// <summary>Every place that the fitted parts offer.</summary>
    public IReadOnlyDictionary<string, TSocket> Sockets => offered;

    /// <summary>Fits a part with everything that comes with it.</summary>
    protected void Fit(TPart part, string socket)
    {
        Hang(part, socket, offered.GetValueOrDefault(socket));
        // The end of the barrel is whatever reaches farthest ahead, not what was fitted last.
        foreach ((string name, TSocket own) in SocketsOf(part))
            if (name is not ("MUZZLE" or "fire") || !offered.TryGetValue(name, out TSocket? other) || Ahead(other) < Ahead(own)) offered[name] = own;
        foreach ((TPart companion, string wanted, bool optional) in CompanionsOf(part))
            if (!optional || offered.ContainsKey(wanted)) Fit(companion, wanted);
            else LeaveOut(companion);
    }

    /// <param name="on">None for the first part, which carries the others.</param>
    protected abstract void Hang(TPart part, string name, TSocket? on);
    protected abstract IEnumerable<(string Name, TSocket Socket)> SocketsOf(TPart part);
    protected abstract IEnumerable<(TPart Part, string Socket, bool Optional)> CompanionsOf(TPart part);
    protected abstract void LeaveOut(TPart companion);
    /// <summary>How far towards the muzzle a socket lies.</summary>
    protected abstract float Ahead(TSocket socket);
}
