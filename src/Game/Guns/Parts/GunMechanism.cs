namespace Tolerance.Game.Guns;

/// <summary>
/// The gun's working parts by what they do. Clips, fingers and rigs say how far each is moved; the pieces of whatever parts are fitted
/// follow.
/// </summary>
public sealed class GunMechanism : Component
{
    private readonly Dictionary<string, float> amounts = [];
    private readonly List<MovingPiece> pieces = [];

    public float Get(string move) => amounts.GetValueOrDefault(move);

    /// <param name="amount">0 at rest, 1 at the end of the way.</param>
    public void Set(string move, float amount)
    {
        amounts[move] = amount;
        foreach (MovingPiece piece in pieces) if (piece.move == move) piece.Pose(amount);
    }

    /// <summary>Moves something there in its own time. Whatever moves it next takes over.</summary>
    public Tween Glide(string move, float to, float seconds) => Tweens.Value(Get(move), to, seconds, amount => Set(move, amount), this, move);
    /// <summary>Takes something into the hand: it stops where it is.</summary>
    public void Stop(string move) => Tween.Kill(this, move);

    public bool Has(string move) => pieces.Exists(piece => piece.move == move);
    /// <summary>The first fitted piece that does this, such as the trigger.</summary>
    public MovingPiece? Find(string move) => pieces.Find(piece => piece.move == move);

    /// <summary>All that is seen of the pieces that do this.</summary>
    public IEnumerable<MeshRenderer> ShapesOf(string move) =>
        pieces.Where(piece => piece.move == move).SelectMany(piece => piece.sceneObject.GetComponentsInChildren<MeshRenderer>());

    /// <summary>Takes hold of newly fitted parts, at rest.</summary>
    internal void Take(IEnumerable<MovingPiece> fitted)
    {
        pieces.Clear();
        pieces.AddRange(fitted);
        foreach (MovingPiece piece in pieces) piece.Pose(0);
    }

    /// <summary>Moves everything back to where it was before <see cref="Take"/>.</summary>
    internal void Resume() { foreach (MovingPiece piece in pieces) piece.Pose(Get(piece.move)); }

    private static readonly Dictionary<string, Action<SceneObject, float>> Drivers = [];
    /// <summary>What a clip calls to move these pieces.</summary>
    public static Action<SceneObject, float> Driver(string move)
    {
        if (!Drivers.TryGetValue(move, out Action<SceneObject, float>? driver))
            Drivers[move] = driver = (gun, amount) => gun.GetComponent<GunMechanism>()?.Set(move, amount);
        return driver;
    }
}
