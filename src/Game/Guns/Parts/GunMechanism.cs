namespace Tolerance.Game.Guns;

/// <summary>
/// The gun's moving parts as named channels (see <see cref="Moves"/>). Clips, player input and rigs set a channel's value; the matching pieces of whichever
/// parts are equipped follow it.
/// </summary>
public sealed class GunMechanism : Component
{
    private readonly Dictionary<string, float> amounts = [];
    private readonly List<MovingPiece> pieces = [];

    public float Get(string move) => amounts.GetValueOrDefault(move);

    /// <param name="amount">0 at rest, 1 at full travel.</param>
    public void Set(string move, float amount)
    {
        amounts[move] = amount;
        foreach (MovingPiece piece in pieces) if (piece.move == move) piece.Pose(amount);
    }

    /// <summary>Tweens a channel. A later tween of the same channel replaces it.</summary>
    public Tween Animate(string move, float to, float seconds) => Tweens.Value(Get(move), to, seconds, amount => Set(move, amount), this, move);
    /// <summary>Stops a channel's tween where it is.</summary>
    public void Stop(string move) => Tween.Kill(this, move);

    public bool Has(string move) => pieces.Exists(piece => piece.move == move);
    /// <summary>The first equipped piece on a channel.</summary>
    public MovingPiece? Find(string move) => pieces.Find(piece => piece.move == move);

    /// <summary>The renderers of all pieces on a channel.</summary>
    public IEnumerable<MeshRenderer> RenderersOf(string move) =>
        pieces.Where(piece => piece.move == move).SelectMany(piece => piece.sceneObject.GetComponentsInChildren<MeshRenderer>());

    /// <summary>Binds the pieces of newly equipped parts and puts them in their rest pose.</summary>
    internal void Bind(IEnumerable<MovingPiece> fitted)
    {
        pieces.Clear();
        pieces.AddRange(fitted);
        foreach (MovingPiece piece in pieces) piece.Pose(0);
    }

    /// <summary>Reapplies the channel values after <see cref="Bind"/>.</summary>
    internal void RestorePose() { foreach (MovingPiece piece in pieces) piece.Pose(Get(piece.move)); }

    private static readonly Dictionary<string, Action<SceneObject, float>> Drivers = [];
    /// <summary>The setter through which animation clips drive a channel.</summary>
    public static Action<SceneObject, float> Driver(string move)
    {
        if (!Drivers.TryGetValue(move, out Action<SceneObject, float>? driver))
            Drivers[move] = driver = (gun, amount) => gun.GetComponent<GunMechanism>()?.Set(move, amount);
        return driver;
    }
}
