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
        Hang(part, socket, offered.GetValueOrDefault(socket));
        // The muzzle is the socket farthest forward, not the one added last.
        foreach ((string name, TSocket own) in SocketsOf(part))
            if (name is not ("MUZZLE" or "fire") || !offered.TryGetValue(name, out TSocket? other) || Ahead(other) < Ahead(own))
                offered[name] = own;
        foreach ((TPart companion, string wanted, bool optional) in CompanionsOf(part))
            if (!optional || offered.ContainsKey(wanted)) Fit(companion, wanted);
            else LeaveOut(companion);
    }

    /// <param name="on">Null for the root part.</param>
    protected abstract void Hang(TPart part, string name, TSocket? on);
    protected abstract IEnumerable<(string Name, TSocket Socket)> SocketsOf(TPart part);
    protected abstract IEnumerable<(TPart Part, string Socket, bool Optional)> CompanionsOf(TPart part);
    protected abstract void LeaveOut(TPart companion);
    /// <summary>A socket's position along the bore axis.</summary>
    protected abstract float Ahead(TSocket socket);
}
