using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// A callout of the exploded view. Its pin follows a point of the gun; the label stays in its row, so that labels never overlap or move
/// under the pointer.
/// </summary>
public sealed class GunPartFloatingUI : Component
{
    /// <summary>Content address of a label.</summary>
    public const string Address = "Gun Part Floating UI Prefab";
    private const float PinSize = 12, EmptyPinSize = 36, LeaderAlpha = 0.3f;

    /// <summary>The pin.</summary>
    public RectTransform rect = null!;
    public Plate pin = null!, leader = null!;
    /// <summary>The plus sign on the pin of an empty mount.</summary>
    public Graphic icon = null!;
    public Text nameText = null!, partText = null!;
    public Button button = null!;
    public SceneObject highlightObj = null!;
    public int catergoryIndex;
    [NotCloned] public Transform? targetToFollow;
    [NotCloned] private Camera? cam;

    /// <summary>The mouse or the keyboard focus is on the label.</summary>
    public bool isHovered => button.state is ControlState.Hover or ControlState.Pressed || Focus.visible && Focus.current == button;

    protected override void Awake() => button.onClick.AddListener(() => WorkshopManager.instance.UpdateBasicBuildModeWithCategoryIndex(catergoryIndex));

    public void Initialize(int categoryIndex, GunPartCategoryData category, Camera camera)
    {
        (catergoryIndex, cam, name) = (categoryIndex, camera, category.partCategory + " Label");
        (nameText.text, partText.text) = (category.displayName, category.activePart?.name ?? "Empty");
        icon.SetActive(category.activePart is null);
        rect.SetSize(new(category.activePart is null ? EmptyPinSize : PinSize));
    }

    /// <param name="pinned">Whether pin and leader line are shown.</param>
    public void Show(bool highlighted, bool pinned)
    {
        highlightObj.SetActive(highlighted);
        rect.SetActive(pinned);
        leader.SetActive(pinned);
        (pin.edge, leader.color) = highlighted ? (Style.Signal, Style.Signal) : (Style.Text1, Style.Text1.WithAlpha(LeaderAlpha));
    }

    protected override void LateUpdate()
    {
        if (!targetToFollow.IsAlive() || !cam.IsAlive()) return;
        var label = (RectTransform)transform;
        Vector3 seen = cam.WorldToScreen(targetToFollow.position);
        Vector2 size = label.size, to = label.ScreenToLocal(new(seen.X, seen.Y)) - (label.rect.Min + size / 2);
        Vector2 from = new(0, MathF.CopySign(size.Y / 2, to.Y)), line = to - from;
        (rect.anchoredPosition, leader.rectTransform.anchoredPosition) = (to, from);
        leader.rectTransform.SetWidth(line.Length());
        leader.transform.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(line.Y, line.X));
    }
}
