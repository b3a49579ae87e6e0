namespace Tolerance.Game.Guns;

/// <summary>Makes a part's objects. Every gun of a kind shares the drawing.</summary>
public interface IPartDrawing : IAsset
{
    /// <summary>Draws the part if that hasn't been done yet. Any thread may ask for it beforehand.</summary>
    void Prepare();
    void Build(PartModel model);
}

/// <summary>The look of one part. It is made when first needed, so a gun costs only the parts it wears.</summary>
public sealed class PartModel : Component
{
    public IPartDrawing? drawing;
    public GunID gunID;
    public string matKey = "";
    /// <summary>How many pieces are finished on their own.</summary>
    public int pieces = 1;

    /// <summary>What takes a finish, by separately finished piece.</summary>
    public readonly List<List<Renderer>> covers = [];
    /// <summary>The glass that shows a reticle, and what hides it.</summary>
    public Renderer? lens;
    public SceneObject? lensCover;
    public SceneObject? flashlight, laser;
    public BulletChainController? cartridges;
    public readonly List<PartSocket> sockets = [];
    public readonly List<MovingPiece> moving = [];
    /// <summary>What is seen only while something is mounted on the socket of that name.</summary>
    public readonly List<(string socket, SceneObject shape)> adapters = [];
    /// <summary>What comes with the part but is mounted elsewhere.</summary>
    public readonly List<PartModel> companions = [];
    /// <summary>For a companion: the socket it wants, and whether it stays away where there is none.</summary>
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

    /// <summary>A place on the part or on what comes with it.</summary>
    public PartSocket? Socket(string socket)
    {
        foreach (PartSocket own in sockets) if (own.name == socket) return own;
        foreach (PartModel companion in companions) if (companion.Socket(socket) is { } found) return found;
        return null;
    }

    /// <summary>Covers the whole part, or one piece of it, with a finish in the finish's own colours.</summary>
    /// <param name="piece">-1 for all of it.</param>
    public void Cover(int piece, CamoData camo) => Change(piece, coat => (coat.camo, coat.tint, coat.picture) = (camo, Color.white, null), renderer =>
    {
        Util.ChangeMat(renderer, camo, matKey, gunID);
        Util.ChangeColor(renderer, Material.BaseColor, Color.white);
    });

    /// <summary>Finishes each piece as a build says. Colours show on plain finishes only.</summary>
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

    /// <summary>Shows or hides the part with everything that comes with it.</summary>
    public void Select(bool shown)
    {
        sceneObject.SetActive(shown);
        foreach (PartModel companion in companions) companion.sceneObject.SetActive(shown);
    }

    public void Tint(int piece, Color color) =>
        Change(piece, coat => coat.tint = color, renderer => Util.ChangeColor(renderer, Material.BaseColor, color));

    /// <summary>Shows another variant of the finish.</summary>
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
