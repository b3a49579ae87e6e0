namespace Tolerance.Game.Guns;

/// <summary>
/// Socket-based gun assembly, shared by scene models and plain mesh data. Parts are added in category order; each attaches to the most recently added socket
/// named after its category.
/// </summary>
public abstract class GunAssembler<TPart, TSocket> where TSocket : class
{
    private readonly Dictionary<string, TSocket> offered = [];

    /// <summary>All sockets of the parts added so far.</summary>
    public IReadOnlyDictionary<string, TSocket> Sockets => offered;

    /// <summary>Attaches a part and its companions.</summary>
    protected void Fit(TPart part, string socket)
    {
        Attach(part, socket, offered.GetValueOrDefault(socket));
        // The muzzle is the socket farthest forward, not the one added last.
        foreach ((string name, TSocket own) in SocketsOf(part))
            if (name is not ("MUZZLE" or "fire") || !offered.TryGetValue(name, out TSocket? other) || ForwardOffset(other) < ForwardOffset(own))
                offered[name] = own;
        foreach ((TPart companion, string wanted, bool optional) in CompanionsOf(part))
            if (!optional || offered.ContainsKey(wanted)) Fit(companion, wanted);
            else Omit(companion);
    }

    /// <param name="on">Null for the root part.</param>
    protected abstract void Attach(TPart part, string name, TSocket? on);
    protected abstract IEnumerable<(string Name, TSocket Socket)> SocketsOf(TPart part);
    protected abstract IEnumerable<(TPart Part, string Socket, bool Optional)> CompanionsOf(TPart part);
    protected abstract void Omit(TPart companion);
    /// <summary>A socket's position along the bore axis.</summary>
    protected abstract float ForwardOffset(TSocket socket);
}
