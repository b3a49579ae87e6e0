using Tolerance.Content.Screens;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>
/// Controls for customising a gun, by mouse or keyboard: left and right choose the category, up and down the part, C the finish, V its variant, T a colour, R
/// the reticle and L the lights; 1 to 6 play its clips.
/// </summary>
public sealed class GunBench : Component
{
    private static readonly Color[] Tints = [Color.white, Color.Hex(0xC2452Du), Color.Hex(0x2D6FC2u), Color.Hex(0x5C8F3Cu), Color.Hex(0xD9A53Au)];

    private const int TriggerClip = 5;
    private GunObject gun = null!;
    private BenchHands hands = null!;
    private RectTransform panel = null!;
    private ScrollRect categories = null!, parts = null!;
    private readonly List<Button> clipButtons = [];
    private readonly List<Toggle> categoryTiles = [], partTiles = [];
    private UI_StatsRadarChart profile = null!;
    private Text finish = null!, reticle = null!;
    private int category, tint, variant, light;

    public event Action? Closed;

    protected override void Awake()
    {
        panel = Widgets.Group(transform, "Bench").Filling();
        Widgets.BackButton(panel).onClick.AddListener(() => Closed?.Invoke());
        profile = GunProfilePanel.Build(panel).At(Corner.TopLeft, Style.MarginSide, 152, GunProfilePanel.Width, GunProfilePanel.Height);

        finish = Choice("Finish", "camo", 416, StepFinish);
        reticle = Choice("Reticle", "reticle", 0, StepReticle);
        parts = Widgets.List(panel, "Parts", 10, 66).DownRight(Style.MarginSide, 152, 252, 340);
        categories = Widgets.Strip(panel, "Categories", 8, 150).AcrossBottom(Style.MarginSide, 152, Style.MarginSide, 72);
        string[] clips = ["Fire", "Last shot", "Reload", "Reload empty", "Inspect", "Trigger"];
        for (int i = 0; i < clips.Length; i++)
        {
            int clip = i;
            Button button = Widgets.Button(panel, clips[i], $"{i + 1}  {clips[i]}")
                .At(Corner.BottomLeft, Style.MarginSide + i * 298, Style.MarginBottom, 286, 72);
            button.onClick.AddListener(() => Play(clip));
            clipButtons.Add(button);
        }
        Hide();
    }

    private Text Choice(string name, string icon, float fromRight, Action step)
    {
        Button button = Widgets.Button(panel, name, name, icon: icon).At(Corner.TopRight, Style.MarginSide + fromRight, 42, 400, 72);
        button.onClick.AddListener(() => step());
        return Widgets.LabelOf(button);
    }

    public void Show(GunObject shown)
    {
        (gun, category, tint, variant, light) = (shown, 0, 0, 0, 0);
        hands = gun.sceneObject.AddComponent<BenchHands>();
        panel.sceneObject.SetActive(true);
        Fill(categories, categoryTiles, gun.partsCategories.Select(c => NameOf(c.partCategory)), ChooseCategory);
        ChooseCategory(0);
        profile.EnableGunProfile(); // clears the previous gun's grade
        profile.ApplyGunStats(gun.liveStats, gun.itemID, animateFromZero: true);
    }

    public void Hide() => panel.sceneObject.SetActive(false);

    private static string NameOf(PART_CATEGORY category)
    {
        string name = category.ToString();
        return name[0] + name[1..].ToLowerInvariant().Replace('_', ' ');
    }

    private GunPartCategoryData Chosen => gun.partsCategories[category];

    private void ChooseCategory(int index)
    {
        category = (index + gun.partsCategories.Count) % gun.partsCategories.Count;
        int first = Chosen.removable ? -1 : 0;
        IEnumerable<string> names = Chosen.gunParts.Select(part => part.name);
        Fill(parts, partTiles, first < 0 ? names.Prepend("None") : names, part => ChoosePart(part + first));
        for (int i = 0; i < partTiles.Count; i++)
            if (i + first >= 0 && Chosen.gunParts[i + first].icon is { } image)
            {
                var shown = Widgets.Add<Image>(partTiles[i].transform, "Picture").At(Corner.BottomRight, 8, 4, 84, 58);
                (shown.sprite, shown.raycastTarget) = (image, false);
                ((RectTransform)partTiles[i].plate!.transform.Find("Label")!).Filling(18, 0, 100, 0);
            }
        Refresh();
    }

    private void ChoosePart(int index)
    {
        int first = Chosen.removable ? -1 : 0, count = Chosen.gunParts.Count - first;
        gun.ActiveGunPart(category, (index - first + count) % count + first);
        gun.ReCalculateGunStats();
        profile.ApplyGunStats(gun.liveStats, gun.itemID, animateFromZero: false);
        Refresh();
    }

    private void StepFinish()
    {
        CamoID next = (CamoID)(((int)Chosen.built.Finishes[0].Camo + 1) % GameTables.Shipped.Camos.Camos.Count);
        for (int i = 0; i < gun.partsCategories.Count; i++) gun.ChangePartCamo(i, gun.itemID, next, -1);
        (tint, variant) = (0, 0);
        Refresh();
    }

    private void StepVariant()
    {
        if (GunManager.instance.GetCamo(Chosen.built.Finishes[0].Camo, gun.itemID) is not { variantDict.Count: > 0 } camo) return;
        variant = (variant + 1) % camo.variantDict.Count;
        for (int i = 0; i < gun.partsCategories.Count; i++) gun.ChangePartCamoTexture(i, camo.variantDict[variant].texture, variant, -1);
    }

    private void StepTint()
    {
        if (GunManager.instance.GetCamo(Chosen.built.Finishes[0].Camo, gun.itemID) is not { type: CAMO_TYPE.COLOR }) return;
        gun.ChangePartColor(category, -1, Tints[tint = (tint + 1) % Tints.Length], -1);
    }

    private void StepReticle()
    {
        int count = GunManager.instance.reticleAssets.reticleData.Count;
        gun.ChangeReticle(GunManager.instance.GetReticle((ReticleID)(((int)gun.currentActiveReticleIndex + 1) % count)));
        Refresh();
    }

    private void StepLights()
    {
        light++;
        foreach (GunPartData part in gun.partsCategories.Select(c => c.activePart).OfType<GunPartData>())
            if (part.accessoryPartCycle is { Count: > 0 } cycle)
                foreach (GunAccessoryToggleState state in cycle[light % cycle.Count].cycleState) state.accessoryObj.ToggleAccessory(state.toggleState);
    }

    private void Play(int clip)
    {
        gun.ControlGunAnimLayer(1, clip == TriggerClip && gun.gunAnim.GetLayerWeight(1) == 0 ? 1 : 0, 0);
        if (StateOf(clip) is not { } state) return;
        if (clip is 2 or 3) { hands.Reload(empty: clip == 3); return; }
        gun.PlayGunAnim(state);
        if (clip is 0 or 1) hands.Fire();
    }

    /// <summary>The animator state for a clip, or null if this gun has none.</summary>
    private string? StateOf(int clip) => clip switch
    {
        0 => (gun.gunshotClip ?? gun.gunBoltClip ?? gun.gunMagEmptyClip)?.name,
        1 => gun.gunMagEmptyClip?.name,
        2 => gun.reloadClip?.name,
        3 when gun.gunAnim.HasState(0, Animator.StringToHash(gun.reloadClip?.name + "_Empty")) => gun.reloadClip!.name + "_Empty",
        4 => gun.gunInspectClip?.name,
        _ => null,
    };

    protected override void Update()
    {
        if (!panel.sceneObject.activeSelf) return;
        if (Input.GetKeyDown(KeyCode.RightArrow)) ChooseCategory(category + 1);
        if (Input.GetKeyDown(KeyCode.LeftArrow)) ChooseCategory(category - 1);
        if (Input.GetKeyDown(KeyCode.DownArrow)) ChoosePart(Chosen.currentActivePartIndex + 1);
        if (Input.GetKeyDown(KeyCode.UpArrow)) ChoosePart(Chosen.currentActivePartIndex - 1);
        if (Input.GetKeyDown(KeyCode.C)) StepFinish();
        if (Input.GetKeyDown(KeyCode.V)) StepVariant();
        if (Input.GetKeyDown(KeyCode.T)) StepTint();
        if (Input.GetKeyDown(KeyCode.R)) StepReticle();
        if (Input.GetKeyDown(KeyCode.L)) StepLights();
        for (int i = 0; i < 6; i++) if (Input.GetKeyDown(KeyCode.Digit1 + i)) Play(i);
    }

    private void Refresh()
    {
        Mark(categoryTiles, category);
        categories.ScrollIntoView((RectTransform)categoryTiles[category].transform);
        Mark(partTiles, Chosen.currentActivePartIndex + (Chosen.removable ? 1 : 0));
        for (int i = 0; i < TriggerClip; i++) clipButtons[i].interactable = StateOf(i) is not null;
        finish.text = GunManager.instance.GetCamo(Chosen.built.Finishes[0].Camo, gun.itemID)?.camoName ?? "";
        reticle.text = GunManager.instance.GetReticle(gun.currentActiveReticleIndex)?.reticleName ?? "";
    }

    private static void Mark(List<Toggle> tiles, int chosen)
    {
        for (int i = 0; i < tiles.Count; i++) tiles[i].SetIsOnWithoutNotify(i == chosen);
    }

    private static void Fill(ScrollRect list, List<Toggle> tiles, IEnumerable<string> names, Action<int> choose)
    {
        foreach (Toggle old in tiles) SceneObject.Destroy(old.sceneObject);
        tiles.Clear();
        foreach (string name in names)
        {
            int index = tiles.Count;
            var tile = Widgets.Add<HitArea>(list.content!, name).sceneObject.AddComponent<Toggle>();
            tile.plate = Widgets.Add<Plate>(tile.transform, "Plate").Filling();
            (tile.plate.raycastTarget, tile.plate.cut, tile.skin) = (false, Style.ChipCut, CardSkin.Instance);
            Text label = Widgets.Label(tile.plate.transform, "Label", name, Style.Label with { minScale = 0.75f }).Filling(18, 0, 10, 0);
            Anchoring.RectOf(tile).SetSize(new(34 + label.preferredSize.X, 66));
            tile.onValueChanged.AddListener(_ => choose(index));
            tiles.Add(tile);
        }
    }
}
