using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// All parts of one kind side by side, the nearest in the middle. Dragged, they follow the hand as a ring; let go, the one nearest to the
/// middle comes to rest there, and it is the chosen one.
/// </summary>
public sealed class CarouselController : Component
{
    private const float Gap = 1.22f, Shrink = 0.24f, Depth = 0.35f, PopSeconds = 0.3f, SnapSpeed = 9, SeenToEachSide = 2.4f;

    /// <summary>The surface on which the player drags.</summary>
    public SwipeDetector hand = null!;
    /// <summary>Another part has come to the middle.</summary>
    public event Action? Chosen;

    private readonly List<Transform> items = [];
    private Vector3 along;
    /// <summary>Which part is in the middle, in parts; between two while they move.</summary>
    private float offset, destination, grown;

    public int highlightItemIndex { get; private set; } = -1;
    public bool isOpen => items.Count > 0;
    /// <summary>The room that three of them take, in the gun's own space.</summary>
    public Bounds bounds { get; private set; }

    /// <summary>Lays out copies of a category's parts around the place of its own.</summary>
    public void InitializeCarousel(GunObject gun, GunPartCategoryData category)
    {
        ClearCarousel();
        Vector3 place = GunLooks.BoxOf(gun, category).Center, largest = Vector3.Zero;
        transform.SetLocalPose(place, Quaternion.Identity);
        foreach (GunPartData part in category.gunParts)
        {
            var item = new SceneObject(part.name, transform);
            SceneObject body = SceneObject.Instantiate(part.mainObj, item.transform);
            body.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            body.SetActive(true);
            Bounds size = Measure(body);
            body.transform.localPosition = -size.Center;
            items.Add(item.transform);
            largest = Vector3.Max(largest, size.Size);
        }
        // Long things lie above one another, high ones stand side by side.
        bool upright = largest.Z > largest.Y * 1.8f;
        along = upright ? new(0, -largest.Y * Gap - 0.01f, 0) : new(0, 0, largest.Z * Gap + 0.01f);
        Vector3 half = (largest + Vector3.Abs(along) * 2) / 2;
        bounds = new(place - half, place + half);
        offset = destination = highlightItemIndex = Math.Max(0, category.currentActivePartIndex);
        Tweens.Value(0, 1, PopSeconds, size => grown = size, this, "grow").SetEase(Ease.OutBack);
        Chosen?.Invoke();
    }

    public void ClearCarousel()
    {
        foreach (Transform item in items) SceneObject.Destroy(item.sceneObject);
        items.Clear();
        highlightItemIndex = -1;
    }

    public void Next() => destination = MathF.Round(destination) + 1;
    public void Back() => destination = MathF.Round(destination) - 1;

    protected override void Update()
    {
        if (!isOpen) return;
        if (hand.fingerOnScreen)
        {
            float moved = along.Y != 0 ? hand.dragVector.Y : -hand.dragVector.X;
            offset = destination = offset + moved / Screen.height * 3.2f;
        }
        else
        {
            destination = MathF.Round(destination);
            offset += (destination - offset) * (1 - MathF.Exp(-SnapSpeed * Time.deltaTime));
        }
        Place();
        int front = Wrapped((int)MathF.Round(offset));
        if (front == highlightItemIndex) return;
        highlightItemIndex = front;
        AudioManager.instance.PlayTick();
        Chosen?.Invoke();
    }

    private void Place()
    {
        float half = items.Count / 2f, seen = MathF.Min(SeenToEachSide, half);
        for (int i = 0; i < items.Count; i++)
        {
            float aside = (i - offset) % items.Count;
            if (aside > half) aside -= items.Count;
            if (aside < -half) aside += items.Count;
            float far = MathF.Abs(aside);
            // They go away from the eye, which sees the gun's right side, and are gone before the ring closes behind.
            items[i].localPosition = along * aside * (1 - far * 0.07f) - new Vector3(far * Depth * along.Length(), 0, 0);
            items[i].localScale = new(grown * (1 - far * Shrink) * Math.Clamp((seen - far) * 3, 0, 1));
        }
    }

    private int Wrapped(int place) => (place % items.Count + items.Count) % items.Count;

    private static Bounds Measure(SceneObject body)
    {
        Bounds? size = null;
        Matrix4x4 inwards = body.transform.worldToLocal;
        foreach (MeshRenderer piece in body.GetComponentsInChildren<MeshRenderer>())
        {
            if (piece.mesh is not { } mesh) continue;
            Bounds own = mesh.bounds.Transform(piece.transform.localToWorld * inwards);
            size = size?.Including(own) ?? own;
        }
        return size ?? default;
    }
}
