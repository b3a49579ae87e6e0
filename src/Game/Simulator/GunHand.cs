using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The player's hand on the gun: it shows which part the pointer is on, and takes it.</summary>
public sealed class GunHand : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IDrag
{
    private const float NameAbove = 46;
    /// <summary>Small parts shine more than large ones, which would drown in it.</summary>
    private static readonly Color Glow = Color.Hex(0x1B7680u), LargeGlow = Color.Hex(0x0B2C31u);
    private const float Large = 0.1f;

    public Camera view = null!;
    /// <summary>Names the part, beside the pointer.</summary>
    public Text partName = null!;
    [NotCloned] private GunFeeler? feeler;
    /// <summary>What shines now, and how it did before.</summary>
    private readonly List<(Material Stuff, Color Before)> lit = [];
    private List<GunSimulatorCollider> parts = [];
    /// <summary>The part under the pointer.</summary>
    public GunSimulatorCollider? pointed { get; private set; }
    private Vector2 lastPointer;
    private bool hovers;
    [NotCloned] private GunObject? gun;

    /// <summary>The part in the hand.</summary>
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

    /// <summary>The gun is gone, or nothing of it may be touched.</summary>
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
        // What was done to the gun neither pushes the view nor straightens it.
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
