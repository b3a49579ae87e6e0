using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Pointer interaction with the gun: highlights the hovered part and forwards presses and drags to it.</summary>
public sealed class GunHand : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IDrag
{
    private const float NameAbove = 46;
    /// <summary>Large parts get a dimmer highlight, which would otherwise wash them out.</summary>
    private static readonly Color Glow = Color.Hex(0x1B7680u), LargeGlow = Color.Hex(0x0B2C31u);
    private const float Large = 0.1f;

    public Camera view = null!;
    /// <summary>Tooltip with the part's name.</summary>
    public Text partName = null!;
    [NotCloned] private GunFeeler? feeler;
    /// <summary>The highlighted materials and their original emission.</summary>
    private readonly List<(Material Stuff, Color Before)> lit = [];
    private List<GunSimulatorCollider> parts = [];
    /// <summary>The part under the pointer.</summary>
    public GunSimulatorCollider? pointed { get; private set; }
    private Vector2 lastPointer;
    private bool hovers;
    [NotCloned] private GunObject? gun;

    /// <summary>The part being held.</summary>
    public GunSimulatorCollider? currentSimPart { get; private set; }
    public IReadOnlyList<GunSimulatorCollider> Parts => parts;
    /// <summary>A part is being dragged, or still moves from the last click.</summary>
    public bool isWorking => currentSimPart is { worksAnyTime: false } || parts.Exists(static part => part is { isMoving: true, worksAnyTime: false });

    public void Take(GunObject next)
    {
        LetGo();
        parts = [.. TouchParts.Of(next)];
        (gun, feeler) = (next, new(next, parts));
    }

    /// <summary>Releases any held part and stops interacting with the gun.</summary>
    public void LetGo()
    {
        currentSimPart?.OnPointerUp();
        currentSimPart = null;
        Point(null);
        (feeler, parts) = (null, []);
    }

    public void OnPointerEnter(PointerEvent e) => hovers = true;
    public void OnPointerExit(PointerEvent e) => hovers = false;

    public void OnPointerDown(PointerEvent e)
    {
        if (e.pointerId != 0 || feeler?.Find(view, e.position, out Vector3 at) is not { } part) return;
        Point(part);
        currentSimPart = part;
        part.OnPointerDown(at);
    }

    public void OnDrag(PointerEvent e) => currentSimPart?.OnDrag(view, e.delta);

    public void OnPointerUp(PointerEvent e)
    {
        if (currentSimPart is not { } held) return;
        currentSimPart = null;
        held.OnPointerUp();
        // Operating a part must not give the camera momentum or count as a double click.
        SwipeDetector view = GetComponent<SwipeDetector>()!;
        (view.dragReleaseMomentum, view.doubleTapped, view.clickCounter) = (0, false, 0);
    }

    protected override void Update()
    {
        Vector2 pointer = Input.mousePosition;
        if (currentSimPart is null && pointer != lastPointer) Point(hovers ? feeler?.Find(view, pointer, out _) : null);
        lastPointer = pointer;
        if (pointed is not null) {
            Vector3 place = Util.ScreenToCanvasPosition(partName.canvas!, new(pointer, 0));
            partName.rectTransform.anchoredPosition = new(place.X, place.Y + NameAbove);
        }
    }

    private void Point(GunSimulatorCollider? part)
    {
        if (part == pointed) return;
        foreach ((Material stuff, Color before) in lit) stuff.SetColor(Material.EmissionColor, before);
        lit.Clear();
        pointed = part;
        partName.sceneObject.SetActive(part is not null);
        if (part is null) return;
        partName.text = part.name;
        foreach (MeshRenderer shape in gun!.mechanism.ShapesOf(part.move).Where(shape => shape.transform.parent != gun.chamber))
            foreach (Material stuff in shape.materials)
            {
                lit.Add((stuff, stuff.HasProperty(Material.EmissionColor) ? stuff.GetColor(Material.EmissionColor) : Color.black));
                stuff.SetColor(Material.EmissionColor, shape.mesh!.bounds.Size.Length() > Large ? LargeGlow : Glow);
            }
    }
}
