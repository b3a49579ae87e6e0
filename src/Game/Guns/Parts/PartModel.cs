namespace Tolerance.Game.Guns;

/// <summary>Builds a part's scene objects. Shared by all instances of a gun.</summary>
public interface IPartDrawing : IAsset
{
    /// <summary>Generates the part's meshes if they aren't cached yet. Thread-safe.</summary>
    void Prepare();
    void Build(PartModel model);
}

/// <summary>A part's model. Built lazily, so a gun only pays for its equipped parts.</summary>
public sealed class PartModel : Component
{
    public IPartDrawing? drawing;
    public GunID gunID;
    public string matKey = "";
    /// <summary>Number of separately finished pieces.</summary>
    public int pieces = 1;

    /// <summary>The renderers that take a finish, grouped by piece.</summary>
    public readonly List<List<Renderer>> covers = [];
    /// <summary>The lens that shows the reticle, and its cover.</summary>
    public Renderer? lens;
    public SceneObject? lensCover;
    public SceneObject? flashlight, laser;
    public BulletChainController? cartridges;
    public readonly List<PartSocket> sockets = [];
    public readonly List<MovingPiece> moving = [];
    /// <summary>Visible only while something is mounted on the named socket.</summary>
    public readonly List<(string socket, SceneObject shape)> adapters = [];
    /// <summary>Sub-parts that come with this part but attach elsewhere.</summary>
    public readonly List<PartModel> companions = [];
    /// <summary>For a companion: its socket, and whether it is omitted if that socket is missing.</summary>
    public string mountsAt = "";
    public bool optional;

    private bool built;
    private readonly List<Coat> coats = [];

    private sealed class Coat
    {
        public CamoData? camo;
        public Color tint = Color.white;
        public Texture? picture;
    }

    protected override void Awake() => Build();

    public void Build()
    {
        if (built) return;
        built = true;
        drawing?.Build(this);
        for (int piece = 0; piece < Math.Min(coats.Count, covers.Count); piece++)
            foreach (Renderer renderer in covers[piece])
            {
                Coat coat = coats[piece];
                if (coat.camo is not null) Util.ChangeMat(renderer, coat.camo, matKey, gunID);
                if (coat.picture is not null) Util.ChangeTexture(renderer, Material.BaseMap, coat.picture);
                Util.ChangeColor(renderer, Material.BaseColor, coat.tint);
            }
    }

    /// <summary>An inactive copy of this part alone, without companions, adapters or anything mounted on it.</summary>
    public PartModel Copy(IReadOnlyList<PartFinish> finishes)
    {
        var shape = new SceneObject(name);
        shape.SetActive(false);
        var copy = shape.AddComponent<PartModel>();
        (copy.drawing, copy.gunID, copy.matKey, copy.pieces) = (drawing, gunID, matKey, pieces);
        copy.Wear(finishes);
        copy.Build();
        foreach (PartModel companion in copy.companions) companion.SetActive(false);
        foreach ((_, SceneObject adapter) in copy.adapters) adapter.SetActive(false);
        return copy;
    }

    /// <summary>The renderers of the part and its companions, but not of what is mounted on their sockets.</summary>
    public IEnumerable<MeshRenderer> OwnRenderers() => Below(transform).Concat(companions.SelectMany(static part => part.OwnRenderers())).Distinct();

    private static IEnumerable<MeshRenderer> Below(Transform node)
    {
        if (node.GetComponent<PartSocket>() is not null) yield break;
        if (node.GetComponent<MeshRenderer>() is { } own) yield return own;
        for (int i = 0; i < node.childCount; i++)
            foreach (MeshRenderer renderer in Below(node.GetChild(i))) yield return renderer;
    }

    /// <summary>Finds a socket on the part or its companions.</summary>
    public PartSocket? Socket(string socket)
    {
        foreach (PartSocket own in sockets) if (own.name == socket) return own;
        foreach (PartModel companion in companions) if (companion.Socket(socket) is { } found) return found;
        return null;
    }

    /// <summary>Applies an untinted finish to the whole part or to one piece.</summary>
    /// <param name="piece">-1 for all pieces.</param>
    public void Cover(int piece, CamoData camo) => Change(piece, coat => (coat.camo, coat.tint, coat.picture) = (camo, Color.white, null), renderer =>
    {
        Util.ChangeMat(renderer, camo, matKey, gunID);
        Util.ChangeColor(renderer, Material.BaseColor, Color.white);
    });

    /// <summary>Applies a build's finishes piece by piece. Only colour finishes are tinted.</summary>
    public void Wear(IReadOnlyList<PartFinish> finishes)
    {
        for (int piece = 0; piece < Math.Min(pieces, finishes.Count); piece++)
        {
            if (GunManager.instance.GetCamo(finishes[piece].Camo, gunID) is not { } camo) continue;
            Cover(piece, camo);
            if (camo.type == CAMO_TYPE.COLOR) Tint(piece, Util.ParseColor(finishes[piece].Color));
            if (camo.VariantTexture(finishes[piece].Variant) is { } variant) Repaint(piece, variant);
        }
    }

    /// <summary>Shows or hides the part and its companions.</summary>
    public void Select(bool shown)
    {
        sceneObject.SetActive(shown);
        foreach (PartModel companion in companions) companion.sceneObject.SetActive(shown);
    }

    public void Tint(int piece, Color color) =>
        Change(piece, coat => coat.tint = color, renderer => Util.ChangeColor(renderer, Material.BaseColor, color));

    /// <summary>Swaps in the texture of a finish variant.</summary>
    public void Repaint(int piece, Texture picture) =>
        Change(piece, coat => coat.picture = picture, renderer => Util.ChangeTexture(renderer, Material.BaseMap, picture));

    private void Change(int piece, Action<Coat> remember, Action<Renderer> show)
    {
        while (coats.Count < pieces) coats.Add(new());
        for (int i = 0; i < pieces; i++)
        {
            if (piece >= 0 && i != piece) continue;
            remember(coats[i]);
            if (i < covers.Count) foreach (Renderer renderer in covers[i]) show(renderer);
        }
    }
}
