using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>One slot of the carousel. Slots are reused; their bodies come and go with a category.</summary>
public sealed class CarouselItem : Component
{
    /// <summary>A copy of the part; null while the slot is idle.</summary>
    [NotCloned] public PartModel? itemBody;
}

/// <summary>
/// The parts of one category on a loop in front of the gun. It is scrolled by dragging, the wheel or the arrows, and comes to rest with one part in front.
/// </summary>
public sealed class CarouselController : Component
{
    /// <summary>Which way a category's parts lie next to each other, and from which side they are seen.</summary>
    public enum CAROUSEL_TYPE { HORIZONTAL_F, HORIZONTAL_B, VERTICAL_F, VERTICAL_B }

    /// <summary>A drag changes direction only by more than this share of the screen's height: a hand trembles before it lets go.</summary>
    private const float Tremor = 0.006f;
    /// <summary>Small parts are shown with some space around them.</summary>
    private static readonly Vector3 MinSize = new(0.06f, 0.05f, 0.02f);
    /// <summary>A part much smaller than the largest is enlarged to this share of it, or beside a long scope a red dot would be a speck.</summary>
    private const float MinShare = 0.4f, MaxScale = 2.2f;

    /// <summary>The loop for horizontal carousels, then the one for vertical ones.</summary>
    public CurveConfig[] allCurveConfigs = [];
    /// <summary>How fast it comes to rest: half as many parts a second.</summary>
    public float velocityRecoveryConf = 6;
    /// <summary>How far a drag scrolls, at most to the next part: half as many parts over the height of the screen.</summary>
    public float dragForce = 7;
    /// <summary>Seconds in which the parts appear.</summary>
    public float tweenScaleDuration = 0.3f;
    /// <summary>The surface on which the player drags.</summary>
    public SwipeDetector swipe = null!;
    /// <summary>The camera in front of it, which it keeps focused on the nearest part.</summary>
    public Camera view = null!;
    /// <summary>Raised when another part is in front.</summary>
    public event Action? Chosen;

    private readonly List<CarouselItem> carouselItemPool = [];
    private CurveConfig currentCarouselCurveConfig = null!;
    /// <summary>The scroll position and where it is heading, in units of the loop; the spacing of the slots, and the speed per second.</summary>
    private float offset, offset_destination, displacement, velocityRecovery;
    private int count, highlightItemIndex = -1;
    /// <summary>A press is under way; it hasn't become a drag; its last movement went towards larger positions.</summary>
    private bool scrolling, isClickable, lastOrientation;
    private Vector2 onClickDownPosition;
    private float offset_mouse, fingerPosVal;

    /// <summary>The parts are laid out.</summary>
    public bool isOpen { get; private set; }
    /// <summary>The part in front; -1 for none.</summary>
    public int GetHighlightItemIndex() => highlightItemIndex;
    /// <summary>The space that the camera frames, the part in front first; relative to the mount and in the axes of the view.</summary>
    public Bounds[] places => currentCarouselCurveConfig.places;

    /// <summary>Copies a category's parts into the slots, still too small to be seen, and fits the loop to them.</summary>
    /// <param name="isLocked">Locked parts are shown as silhouettes.</param>
    public void LoadParts(QuickBuildCollider collider, Func<int, bool> isLocked)
    {
        ClearCarousel();
        GunPartCategoryData category = collider.category;
        // The collider is turned towards the view, and the parts as they are on the gun.
        Quaternion mount = Quaternion.Conjugate(collider.transform.rotation)
            * (category.gun.GetPoint(category.partCategory.ToString())?.rotation ?? category.gun.transform.rotation);
        count = category.gunParts.Count;
        var sizes = new Vector3[count];
        for (int i = 0; i < count; i++)
        {
            if (i == carouselItemPool.Count) carouselItemPool.Add(new SceneObject("Slot", transform).AddComponent<CarouselItem>());
            carouselItemPool[i].itemBody = category.gunParts[i].model.Copy(category.built.Finishes);
            sizes[i] = Vector3.Max(MinSize, Place(carouselItemPool[i], mount, isLocked(i)));
        }
        float largest = sizes.Max(LengthOf);
        for (int i = 0; i < count; i++) sizes[i] *= Enlarge(carouselItemPool[i], Math.Clamp(largest * MinShare / LengthOf(sizes[i]), 1, MaxScale));
        currentCarouselCurveConfig = allCurveConfigs[
            category.workshopSettings.quickBuildCarouselType is CAROUSEL_TYPE.HORIZONTAL_F or CAROUSEL_TYPE.HORIZONTAL_B ? 0 : 1];
        CalculateCarouselMath();
        currentCarouselCurveConfig.Fit(sizes);
    }

    /// <summary>Centres a part on its slot.</summary>
    /// <returns>The part's size.</returns>
    private static Vector3 Place(CarouselItem slot, Quaternion mount, bool locked)
    {
        PartModel body = slot.itemBody!;
        slot.SetActive(true);
        slot.transform.localScale = Vector3.One;
        body.transform.SetParent(slot.transform, keepWorldPose: false);
        body.transform.localRotation = mount;
        body.SetActive(true);
        var renderers = new PartRenderers(body);
        if (locked) renderers.Shade(PartShading.Silhouette);
        Bounds box = renderers.Measure(slot.transform.worldToLocal) ?? default;
        body.transform.localPosition = -box.Center;
        (slot.GetComponent<BoxCollider>() ?? slot.sceneObject.AddComponent<BoxCollider>()).size = box.Size;
        slot.transform.localScale = Vector3.Zero;
        return box.Size;
    }

    private static float LengthOf(Vector3 size) => MathF.Max(size.X, size.Y);

    private static float Enlarge(CarouselItem slot, float scale)
    {
        Transform body = slot.itemBody!.transform;
        (body.localScale, body.localPosition) = (new(scale), body.localPosition * scale);
        slot.GetComponent<BoxCollider>()!.size *= scale;
        return scale;
    }

    /// <summary>Lays the loaded parts out at the mount of their category.</summary>
    public void InitializeCarousel(QuickBuildCollider collider)
    {
        (transform.position, transform.rotation) = (collider.transform.position, collider.transform.rotation);
        (isOpen, scrolling, highlightItemIndex) = (true, false, collider.category.currentActivePartIndex);
        CalculateInit();
        MoveByScroller();
        ToggleItemScaleTween(Vector3.One);
        Chosen?.Invoke();
    }

    private void CalculateCarouselMath()
    {
        currentCarouselCurveConfig.Setting();
        (displacement, velocityRecovery) = (2f / count, velocityRecoveryConf / count);
    }

    /// <summary>Starts with the fitted part in front. For an empty mount a gap is there: closing the carousel leaves the mount empty.</summary>
    private void CalculateInit() => offset = offset_destination = -displacement * (highlightItemIndex < 0 ? -0.5f : highlightItemIndex);

    private void ToggleItemScaleTween(Vector3 scale)
    {
        for (int i = 0; i < count; i++) carouselItemPool[i].transform.TweenScale(scale, tweenScaleDuration).SetEase(Ease.OutBack);
    }

    /// <summary>Removes the parts; the slots stay.</summary>
    public void ClearCarousel()
    {
        (isOpen, highlightItemIndex) = (false, -1);
        foreach (CarouselItem slot in carouselItemPool)
        {
            if (slot.itemBody.IsAlive()) SceneObject.Destroy(slot.itemBody.sceneObject);
            slot.itemBody = null;
            slot.SetActive(false);
        }
    }

    /// <summary>Brings the next part to the front.</summary>
    public void Next() => ScrollTo(MathF.Ceiling(offset_destination / displacement - 1.01f));
    public void Back() => ScrollTo(MathF.Floor(offset_destination / displacement + 1.01f));

    /// <param name="slots">The new destination, in slots.</param>
    private void ScrollTo(float slots)
    {
        offset_destination = slots * displacement;
        highlightItemIndex = (int)(((-slots % count) + count) % count);
        AudioManager.instance.PlayTick();
        Chosen?.Invoke();
    }

    /// <summary>Whether a click hit the part in front.</summary>
    public bool IsInFront(Collider hit) => highlightItemIndex >= 0 && carouselItemPool[highlightItemIndex].sceneObject == hit.sceneObject;

    protected override void Update()
    {
        if (!isOpen) return;
        ValidateScroll();
        MoveByScroller();
        if (swipe.fingerOnScreen != scrolling) { if (scrolling) EndScroller(); else StartScroller(); }
        if (scrolling) FollowFinger();
        else offset += Math.Clamp(offset_destination - offset, -velocityRecovery * Time.deltaTime, velocityRecovery * Time.deltaTime);
    }

    private void ValidateScroll() => isClickable &= swipe.GetDragDirection() == DraggedDirection.None;

    private void MoveByScroller()
    {
        float position = offset + offset_mouse / count, nearest = float.MaxValue;
        for (int i = 0; i < count; i++, position += displacement)
        {
            Transform slot = carouselItemPool[i].transform;
            currentCarouselCurveConfig.EvaluatePosition(position, slot);
            nearest = MathF.Min(nearest, view.WorldToViewport(slot.position).Z);
        }
        view.focusDistance = nearest;
    }

    private void StartScroller()
    {
        onClickDownPosition = Input.mousePosition;
        fingerPosVal = AlongAxis(Input.mousePosition);
        (scrolling, isClickable, lastOrientation) = (true, true, false);
    }

    private void FollowFinger()
    {
        float sign = currentCarouselCurveConfig.invertir ? -1 : 1, finger = AlongAxis(Input.mousePosition), step = displacement * count;
        offset_mouse = Math.Clamp(AlongAxis(Input.mousePosition - onClickDownPosition) / Screen.height * dragForce * sign, -step, step);
        if (MathF.Abs(finger - fingerPosVal) < Tremor * Screen.height) return;
        lastOrientation = (finger - fingerPosVal) * sign > 0;
        fingerPosVal = finger;
    }

    private float AlongAxis(Vector2 point) => currentCarouselCurveConfig.typeScroll == TypeScroll.horizontal ? point.X : point.Y;

    private void EndScroller()
    {
        scrolling = false;
        EndScroll();
        offset_mouse = 0;
    }

    /// <summary>After a drag, however long, the next part in its last direction comes to the front.</summary>
    private void EndScroll()
    {
        if (isClickable) return;
        offset += offset_mouse / count;
        if (lastOrientation) Back(); else Next();
    }
}
