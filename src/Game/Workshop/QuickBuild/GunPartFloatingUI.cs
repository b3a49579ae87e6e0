using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A category's label, which floats beside a point of the gun.</summary>
public sealed class GunPartFloatingUI : Component
{
    /// <summary>Content address of a label.</summary>
    public const string Address = "Gun Part Floating UI Prefab";
    private const float Margin = 16, IconMargin = 34;

    public RectTransform rect = null!;
    /// <summary>The plus sign of an empty mount.</summary>
    public Graphic icon = null!;
    public Text nameText = null!;
    public Button button = null!;
    public SceneObject highlightObj = null!;
    public int catergoryIndex;
    [NotCloned] public Transform? targetToFollow;
    [NotCloned] private Camera? cam;
    private Vector3 lastPos;

    /// <summary>The followed point, and how far from it the label stands; in the parent's space.</summary>
    public Vector2 point { get; private set; }
    public Vector2 offset;

    /// <summary>The mouse or the keyboard focus is on the label.</summary>
    public bool isHovered => button.state is ControlState.Hover or ControlState.Pressed || Focus.visible && Focus.current == button;

    protected override void Awake() => button.onClick.AddListener(() => WorkshopManager.instance.UpdateBasicBuildModeWithCategoryIndex(catergoryIndex));

    public void Initialize(int categoryIndex, GunPartCategoryData category, Camera camera)
    {
        (catergoryIndex, cam, name) = (categoryIndex, camera, category.partCategory + " Label");
        nameText.text = category.displayName;
        icon.SetActive(category.activePart is null);
        float left = category.activePart is null ? IconMargin : Margin;
        rect.SetWidth(left + nameText.Filling(left, 0, Margin, 0).preferredSize.X + Margin);
        lastPos = default;
    }

    protected override void LateUpdate()
    {
        if (!targetToFollow.IsAlive() || !cam.IsAlive()) return;
        Vector3 seen = cam.WorldToScreen(targetToFollow.position);
        if (Vector3.DistanceSquared(seen, lastPos) >= 1e-10f) (lastPos, point) = (seen, ((RectTransform)rect.parent!).ScreenToLocal(seen.AsVector2()));
        rect.anchoredPosition = point + offset;
    }
}
