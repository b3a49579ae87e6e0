using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>One slot of the carousel.</summary>
/// <param name="PartIndex">-1 for the slot that leaves the mount empty.</param>
public sealed record CarouselItem(int PartIndex, bool Locked, Transform Slot, Vector3 Size, PartRenderers itemBody);

/// <summary>
/// A looping carousel of one category's parts, centred on their mount. Scrolled by drag, wheel, arrows or a click on a neighbour; it snaps to the nearest item
/// and highlights it.
/// </summary>
public sealed class CarouselController : Component
{
    private const float tweenScaleDuration = 0.3f, SnapSpeed = 12, dragForce = 4.5f;

    /// <summary>Small parts are framed with their surroundings.</summary>
    private static readonly Vector3 MinExtents = new(0.12f, 0.04f, 0);

    /// <summary>The surface on which the player drags.</summary>
    public SwipeDetector swipe = null!;
    /// <summary>Stands for "no part"; one metre across.</summary>
    public PartModel emptyMarker = null!;
    /// <summary>Raised when the highlighted item changes.</summary>
    public event Action? Chosen;

    private readonly List<CarouselItem> carouselItemPool = [];
    private CurveConfig currentCarouselCurveConfig;
    /// <summary>The slot in the middle; fractional while the ring turns.</summary>
    private float offset, offset_destination, grown;
    private int highlightedSlot;

    public bool isOpen => carouselItemPool.Count > 0;
    /// <summary>The part in the middle; -1 for none.</summary>
    public int highlightItemIndex => isOpen ? carouselItemPool[highlightedSlot].PartIndex : -1;
    /// <summary>The carousel has settled enough for a click to hit the intended item.</summary>
    public bool isClickable => MathF.Abs(offset - offset_destination) < 0.25f;
    /// <summary>Bounds of the visible items, in local space.</summary>
    public Bounds bounds { get; private set; }

    /// <summary>Lays out copies of a category's parts. The carousel must already be at their mount, aligned with the camera.</summary>
    /// <param name="mount">The world rotation that the parts have on the gun.</param>
    public void InitializeCarousel(GunPartCategoryData category, Quaternion mount, Func<int, bool> isLocked)
    {
        ClearCarousel();
        foreach (int part in category.PartsByLevel()) Add(part, isLocked(part), category.gunParts[part].model.Copy(category.built.Finishes), mount);
        Vector3[] sizes = [.. carouselItemPool.Select(static item => item.Size).OrderBy(static size => size.X + size.Y)];
        Vector3 largest = sizes.Aggregate(Vector3.Max), median = sizes[sizes.Length / 2];
        if (category.removable)
        {
            PartModel marker = SceneObject.Instantiate(emptyMarker);
            marker.transform.localScale = new(MathF.Min(median.X, median.Y) * 0.6f);
            Add(-1, false, marker, transform.rotation * Angles.ToRotation(0, 90, 0));
        }
        CurveConfig curve = currentCarouselCurveConfig = CurveFor(category.partCategory, median, carouselItemPool.Count);
        Vector3 half = Vector3.Max(MinExtents, largest / 2 + Vector3.Abs(curve.EvaluatePosition(curve.Reach, curve.Reach * curve.SpacingFor(median))));
        bounds = new(-half, half);
        offset = offset_destination = highlightedSlot = carouselItemPool.FindIndex(item => item.PartIndex == category.currentActivePartIndex);
        Tweens.Value(grown = 0, 1, tweenScaleDuration, size => grown = size, this, "grow").SetEase(Ease.OutBack);
        MoveByScroller();
        Chosen?.Invoke();
    }

    private void Add(int part, bool locked, PartModel body, Quaternion rotation)
    {
        Transform slot = new SceneObject("Slot", transform).transform;
        body.transform.SetParent(slot, keepWorldPose: false);
        body.transform.rotation = rotation;
        body.SetActive(true);
        var renderers = new PartRenderers(body);
        Bounds box = renderers.Measure(slot.worldToLocal) ?? default;
        body.transform.localPosition -= box.Center;
        carouselItemPool.Add(new(part, locked, slot, box.Size, renderers));
    }

    /// <summary>Parts that lie along the bore are stacked, so that they don't hide behind the gun; the others stand side by side.</summary>
    private static CurveConfig CurveFor(PART_CATEGORY category, Vector3 size, int count)
    {
        bool stacked = category is PART_CATEGORY.MUZZLE or PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.BODY
            || size.X > size.Y * 2.6f && category != PART_CATEGORY.SIGHT && !category.IsRail();
        int reach = count >= 5 && (!stacked || size.X > size.Y * 4) ? 2 : 1;
        return new(stacked ? TypeScroll.vertical : TypeScroll.horizontal, MathF.Min(size.Z, 0.06f), reach);
    }

    public void ClearCarousel()
    {
        foreach (CarouselItem item in carouselItemPool) SceneObject.Destroy(item.Slot.sceneObject);
        carouselItemPool.Clear();
    }

    public void Next() => Turn(1);
    public void Back() => Turn(-1);

    /// <summary>Turns the ring by whole items.</summary>
    public void Turn(int items)
    {
        offset_destination = MathF.Round(offset_destination) + items;
        Highlight();
    }

    /// <summary>How many items from the middle the one under a screen point is; null if there is none.</summary>
    public int? ItemAt(Camera camera, Vector2 point)
    {
        int? found = null;
        for (int i = 0; i < carouselItemPool.Count; i++)
        {
            int position = (int)MathF.Round(PositionOf(i));
            if (Math.Abs(position) > currentCarouselCurveConfig.Reach || found is { } nearer && Math.Abs(nearer) < Math.Abs(position)) continue;
            if (float.IsFinite(carouselItemPool[i].itemBody.AreaAt(camera, point))) found = position;
        }
        return found;
    }

    /// <param name="hovered">As <see cref="ItemAt"/> returns it. The middle item keeps its true colours.</param>
    public void Shade(int? hovered)
    {
        for (int i = 0; i < carouselItemPool.Count; i++)
            carouselItemPool[i].itemBody.Shade(i == highlightedSlot ? PartShading.Normal : (int)MathF.Round(PositionOf(i)) == hovered ? PartShading.Highlighted
                : carouselItemPool[i].Locked ? PartShading.Ghosted : PartShading.Normal);
    }

    protected override void Update()
    {
        if (!isOpen) return;
        if (swipe.fingerOnScreen && swipe.dragVector != Vector2.Zero)
        {
            float moved = currentCarouselCurveConfig.typeScroll == TypeScroll.vertical ? swipe.dragVector.Y : -swipe.dragVector.X;
            offset = offset_destination = offset + moved / Screen.height * dragForce;
        }
        if (!swipe.fingerOnScreen) offset_destination = MathF.Round(offset_destination);
        offset += (offset_destination - offset) * (1 - MathF.Exp(-SnapSpeed * Time.deltaTime));
        MoveByScroller();
        Highlight();
    }

    private void Highlight()
    {
        int slot = SlotAt(offset_destination);
        if (slot == highlightedSlot) return;
        highlightedSlot = slot;
        AudioManager.instance.PlayTick();
        Chosen?.Invoke();
    }

    private void MoveByScroller()
    {
        for (int i = 0; i < carouselItemPool.Count; i++)
        {
            float position = PositionOf(i);
            carouselItemPool[i].Slot.localPosition = currentCarouselCurveConfig.EvaluatePosition(position, DistanceOf(position));
            carouselItemPool[i].Slot.localScale = new(grown * currentCarouselCurveConfig.EvaluateScale(position));
        }
    }

    private int SlotAt(float position) => ((int)MathF.Round(position) % carouselItemPool.Count + carouselItemPool.Count) % carouselItemPool.Count;

    /// <summary>Metres from the middle to a position, with each item spaced by its own size.</summary>
    private float DistanceOf(float position)
    {
        float from = MathF.Min(offset, offset + position), to = from + MathF.Abs(position), distance = 0;
        for (float slot = MathF.Round(from); slot - 0.5f < to; slot++)
            distance += (MathF.Min(to, slot + 0.5f) - MathF.Max(from, slot - 0.5f))
                * currentCarouselCurveConfig.SpacingFor(carouselItemPool[SlotAt(slot)].Size);
        return MathF.CopySign(distance, position);
    }

    /// <summary>A slot's signed distance from the middle, wrapped to the shorter side.</summary>
    private float PositionOf(int slot) => MathF.IEEERemainder(slot - offset, carouselItemPool.Count);
}
