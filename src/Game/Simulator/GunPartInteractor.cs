using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Pointer interaction with the gun: highlights the hovered part and forwards presses and drags to it.</summary>
public sealed class GunPartInteractor : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IDrag
{
    private const float NameAbove = 46;
    /// <summary>Large parts get a dimmer highlight, which would otherwise wash them out.</summary>
    private static readonly Color Glow = Color.Hex(0x1B7680u), LargeGlow = Color.Hex(0x12474Du);
    private const float Large = 0.1f;

    public Camera view = null!;
    /// <summary>Tooltip with the part's name.</summary>
    public Text partName = null!;
    [NotCloned] private GunPartPicker? picker;
    /// <summary>The renderers of the highlighted part, and their own materials.</summary>
    private readonly List<(MeshRenderer Shape, Material[] Before)> highlighted = [];
    private List<GunSimulatorCollider> parts = [];
    /// <summary>The part under the pointer.</summary>
    public GunSimulatorCollider? hovered { get; private set; }
    /// <summary>Pointer, camera position and whether the gun's parts were moving, when the part under the pointer was last looked for.</summary>
    private (Vector2, Vector3, bool) lastSeen;
    private bool pointerInside;
    [NotCloned] private GunObject? gun;

    /// <summary>The part being held.</summary>
    public GunSimulatorCollider? currentSimPart { get; private set; }
    public IReadOnlyList<GunSimulatorCollider> Parts => parts;

    public void Bind(GunObject next)
    {
        Unbind();
        parts = InteractiveParts.AddTo(next);
        (gun, picker) = (next, new(next, parts));
    }

    /// <summary>Releases any held part and stops interacting with the gun.</summary>
    public void Unbind()
    {
        currentSimPart?.OnPointerUp();
        currentSimPart = null;
        SetHovered(null);
        foreach (GunSimulatorCollider part in parts) part.Reset();
        if (parts.Count > 0) SceneObject.Destroy(parts[0].sceneObject);
        (picker, parts) = (null, []);
    }

    /// <summary>Puts back what the hand has moved, so that a clip can take over.</summary>
    public void LetGo() { foreach (GunSimulatorCollider part in parts) if (part.isMoved) part.Reset(); }

    public void OnPointerEnter(PointerEvent e) => pointerInside = true;
    public void OnPointerExit(PointerEvent e) => pointerInside = false;

    public void OnPointerDown(PointerEvent e)
    {
        if (e.pointerId != 0 || picker?.Find(view, e.position, out Vector3 at) is not { } part) return;
        SetHovered(null); // a dropped magazine would keep the glow
        currentSimPart = part;
        part.OnPointerDown(at);
    }

    public void OnDrag(PointerEvent e) => currentSimPart?.OnDrag(view, e.delta);

    public void OnPointerUp(PointerEvent e)
    {
        if (currentSimPart is not { } held) return;
        currentSimPart = null;
        lastSeen = default; // what is under the pointer now glows again
        held.OnPointerUp();
        // Operating a part must not give the camera momentum or count as a double click.
        SwipeDetector view = GetComponent<SwipeDetector>()!;
        (view.dragReleaseMomentum, view.doubleTapped, view.clickCounter) = (0, false, 0);
    }

    protected override void Update()
    {
        Vector2 pointer = Input.mousePosition;
        // Nothing glows while a reload moves the gun, or a part that was worked is still in the way of another.
        bool isMoving = GunSimulatorManager.instance.shootingController.isReloading || parts.Exists(static part => part.isSettling);
        var seen = (pointer, view.transform.position, isMoving);
        if (currentSimPart is null && seen != lastSeen) SetHovered(pointerInside && !isMoving ? picker?.Find(view, pointer, out _) : null);
        lastSeen = seen;
        if (hovered is null) return;
        Vector3 position = Util.ScreenToCanvasPosition(partName.canvas!, new(pointer, 0));
        partName.rectTransform.anchoredPosition = new(position.X, position.Y + NameAbove);
    }

    private void SetHovered(GunSimulatorCollider? part)
    {
        if (part == hovered) return;
        foreach ((MeshRenderer shape, Material[] before) in highlighted) if (shape.IsAlive()) shape.sharedMaterials = before;
        highlighted.Clear();
        hovered = part;
        partName.sceneObject.SetActive(part is not null);
        if (part is null) return;
        partName.text = part.label;
        MeshRenderer[] shapes = [.. gun!.mechanism.RenderersOf(part.move).Where(shape => shape.transform.parent != gun.chamber)];
        Color glow = Array.Exists(shapes, static shape => shape.mesh!.bounds.Size.Length() > Large) ? LargeGlow : Glow;
        foreach (MeshRenderer shape in shapes)
        {
            if (shape.sharedMaterials[0].shader == Shader.lens) continue;
            highlighted.Add((shape, shape.sharedMaterials));
            shape.sharedMaterials = Array.ConvertAll(shape.sharedMaterials, material => Util.WithGlow(material, glow));
        }
    }
}
