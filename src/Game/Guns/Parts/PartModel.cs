namespace Tolerance.Game.Guns;

/// <summary>Builds a part's scene objects. Shared by all instances of a gun.</summary>
public interface IPartBuilder : IAsset
{
    /// <summary>Generates the part's meshes if they aren't cached yet. Thread-safe.</summary>
    void Prepare();
    void Build(PartModel model);
}

/// <summary>A part's model. Built lazily, so a gun only pays for its equipped parts.</summary>
public sealed class PartModel : Component
{
    public IPartBuilder? builder;
    public GunID gunID;
    public string matKey = "";
    /// <summary>Number of separately finished pieces.</summary>
    public int pieces = 1;

    /// <summary>The renderers that take a finish, grouped by piece.</summary>
    public readonly List<List<Renderer>> finishRenderers = [];
    /// <summary>The lens that shows the reticle, and a scope's black cover for the time when nobody looks through it.</summary>
    public Renderer? lens;
    public SceneObject? lensCover;
    public GunAccessory? flashlight, laser;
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
    private readonly List<FinishState> finishStates = [];

    private sealed class FinishState
    {
        public CamoData? camo;
        public Color tint = Color.white;
        public Texture? texture;
    }

    protected override void Awake() => Build();

    public void Build()
    {
        if (built) return;
        built = true;
        builder?.Build(this);
        for (int piece = 0; piece < Math.Min(finishStates.Count, finishRenderers.Count); piece++)
            foreach (Renderer renderer in finishRenderers[piece])
            {
                FinishState state = finishStates[piece];
                if (state.camo is not null) Util.ChangeMat(renderer, state.camo, matKey, gunID);
                if (state.texture is not null) Util.ChangeTexture(renderer, Material.BaseMap, state.texture);
                Util.ChangeColor(renderer, Material.BaseColor, state.tint);
            }
    }

    /// <summary>An inactive copy of this part alone, without adapters or anything mounted on it.</summary>
    public PartModel Copy(IReadOnlyList<PartFinish> finishes)
    {
        var shape = new SceneObject(name);
        shape.SetActive(false);
        var copy = shape.AddComponent<PartModel>();
        (copy.builder, copy.gunID, copy.matKey, copy.pieces) = (builder, gunID, matKey, pieces);
        copy.ApplyFinishes(finishes);
        copy.Build();
        copy.HideCompanions();
        return copy;
    }

    /// <summary>Hides what attaches elsewhere, except where it is all there is of the part, as with a sight that bridges the slide.</summary>
    public void HideCompanions()
    {
        bool hasOwnShape = RenderersUnder(transform).Except(companions.SelectMany(static part => part.OwnRenderers())).Any();
        foreach (PartModel companion in companions) if (hasOwnShape) companion.SetActive(false); else companion.HideCompanions();
    }

    /// <summary>The renderers of the part and its companions, but not of what is mounted on their sockets.</summary>
    public IEnumerable<MeshRenderer> OwnRenderers() => RenderersUnder(transform).Concat(companions.SelectMany(static part => part.OwnRenderers())).Distinct();

    private static IEnumerable<MeshRenderer> RenderersUnder(Transform node)
    {
        if (node.GetComponent<PartSocket>() is not null) yield break;
        if (node.GetComponent<MeshRenderer>() is { } own) yield return own;
        for (int i = 0; i < node.childCount; i++)
            foreach (MeshRenderer renderer in RenderersUnder(node.GetChild(i))) yield return renderer;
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
    public void ApplyCamo(int piece, CamoData camo) => Change(piece, state => (state.camo, state.tint, state.texture) = (camo, Color.white, null), renderer =>
    {
        Util.ChangeMat(renderer, camo, matKey, gunID);
        Util.ChangeColor(renderer, Material.BaseColor, Color.white);
    });

    /// <summary>Applies a build's finishes piece by piece. Only colour finishes are tinted.</summary>
    public void ApplyFinishes(IReadOnlyList<PartFinish> finishes)
    {
        for (int piece = 0; piece < Math.Min(pieces, finishes.Count); piece++)
        {
            if (GunManager.instance.GetCamo(finishes[piece].Camo, gunID) is not { } camo) continue;
            ApplyCamo(piece, camo);
            if (camo.type == CAMO_TYPE.COLOR) Tint(piece, Util.ParseColor(finishes[piece].Color));
            if (camo.VariantTexture(finishes[piece].Variant) is { } variant) ApplyVariant(piece, variant);
        }
    }

    /// <summary>Shows or hides the part and its companions.</summary>
    public void Select(bool shown)
    {
        sceneObject.SetActive(shown);
        foreach (PartModel companion in companions) companion.Select(shown);
    }

    public void Tint(int piece, Color color) =>
        Change(piece, state => state.tint = color, renderer => Util.ChangeColor(renderer, Material.BaseColor, color));

    /// <summary>Swaps in the texture of a finish variant.</summary>
    public void ApplyVariant(int piece, Texture texture) =>
        Change(piece, state => state.texture = texture, renderer => Util.ChangeTexture(renderer, Material.BaseMap, texture));

    private void Change(int piece, Action<FinishState> remember, Action<Renderer> show)
    {
        while (finishStates.Count < pieces) finishStates.Add(new());
        for (int i = 0; i < pieces; i++)
        {
            if (piece >= 0 && i != piece) continue;
            remember(finishStates[i]);
            if (i < finishRenderers.Count) foreach (Renderer renderer in finishRenderers[i]) show(renderer);
        }
    }
}
