/*
 * Hangs a small world-space health bar over a head and decides when and where it is drawn. Attach
 * builds the canvas under the head and binds the bar's animations to the health's callbacks.
 * Update, several times a second, checks damage, camera and line of sight and turns the canvas on
 * or off; LateUpdate then places the bar each frame while it is on. If the player's camera sees an
 * active scope, ShowInScope shifts the bar onto the lens, using the scope that Update found.
 */
using System.Numerics;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.HUD;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>A health bar over an NPC's head, shown while it is damaged and in the player's line of sight.</summary>
internal sealed class OverheadHealthBar : Component
{
    private const float MetresPerUnit = 0.0026f, AboveHead = 0.40f, CheckInterval = 0.15f, MaxDistance = 45;
    private static readonly Vector2 Size = new(230, 14);

    private Canvas canvas = null!;
    private CanvasCameraInitializer finder = null!;
    private ObjectHealth health = null!;
    /// <summary>Of the gun in the player's hands.</summary>
    private ScopeFade? scope;
    [NotCloned] private float nextCheck;

    public static void Attach(Transform head, ObjectHealth health)
    {
        Canvas canvas = Canvas.MakeInWorld("Health Tag", head, Size, MetresPerUnit);
        canvas.transform.localPosition = new(0, AboveHead, 0);
        canvas.sortingOrder = -1;
        canvas.enabled = false;
        var tag = canvas.sceneObject.AddComponent<OverheadHealthBar>();
        (tag.canvas, tag.health, tag.finder) = (canvas, health, canvas.sceneObject.AddComponent<CanvasCameraInitializer>());
        tag.finder.cameraTag = canvas.sceneObject.AddComponent<UIBillboardEffect>().targetTag = TNC.Camera;

        // Damage shows the bar, death shrinks it, and a respawn hides it.
        RectTransform bar = Widgets.Group(canvas.transform, "Bar").At(Corner.Center, 0, 0, 0, 0);
        var shown = bar.sceneObject.AddComponent<UIElementVisibility>();
        shown.enableCallback.Bind(health, nameof(ObjectHealth.OnTakeDamageCallback));
        shown.disableCallback.Bind(health, nameof(ObjectHealth.OnReviveCallback));
        var grows = bar.sceneObject.AddComponent<RectTransformResizer>();
        grows.size = Size;
        grows.showCallback.Bind(health, nameof(ObjectHealth.OnTakeDamageCallback), 0.15f, Curve.EaseInOut());
        grows.hideCallback.Bind(health, nameof(ObjectHealth.OnDeadCallback), 0.5f, Curve.EaseInOut());
        Plate ground = Widgets.Add<Plate>(bar, "Ground").Filling(-3, -3, -3, -3);
        (ground.raycastTarget, ground.color) = (false, Style.Ink9.WithAlpha(0.7f));
        Widgets.Bar(bar, "Left", 1, color: Style.Loss).Filling().sceneObject.AddComponent<HealthSlider>().source = health;
    }

    protected override void Update()
    {
        // The sight test casts a line, so it runs once per CheckInterval, and the bar may lag
        // behind by 0.15 seconds.
        if (Time.time < nextCheck) return;
        nextCheck = Time.time + CheckInterval;
        if (canvas.worldCamera is { isActiveAndEnabled: false })
        {
            // The player switched character, so find the new camera.
            canvas.worldCamera = null;
            (finder.enabled, finder.enabled) = (false, true);
        }
        // The cheap tests come first, so no line is cast for an unhurt NPC or without a camera. A
        // dead one still counts as damaged, which keeps the canvas on while the bar shrinks.
        canvas.enabled = health.GetHealth() < health.GetMaxHealth() && canvas.worldCamera is { } eye && IsSeenFrom(eye.transform.position);
        scope = canvas.enabled ? canvas.worldCamera!.transform.root.GetComponentInChildren<ScopeFade>() : null;
    }

    protected override void LateUpdate()
    {
        if (!canvas.enabled) return;
        // Undoes the shift of the frame before; ShowInScope measures from the resting place above
        // the head.
        transform.localPosition = new(0, AboveHead, 0);
        bool seesLens = (canvas.worldCamera!.cullingMask & 1 << PlayerView.FirstPersonLayer) != 0 && scope.IsAlive() && scope!.sightCamera.isActiveAndEnabled;
        transform.localScale = new(MetresPerUnit * (seesLens ? ShowInScope(canvas.worldCamera, scope!) : 1));
    }

    /// <summary>
    /// Moves the bar onto the lens, over the head in the scope's picture. It disappears if the head isn't in the picture but would be behind the lens.
    /// </summary>
    /// <returns>The bar's size, 0 if it has disappeared.</returns>
    private float ShowInScope(Camera eye, ScopeFade scope)
    {
        const float rim = 0.85f, maxWidth = 0.7f; // in lens radii
        Camera sight = scope.sightCamera;
        var lens = scope.renderTextureObj.GetComponent<MeshRenderer>()!;
        float radius = lens.mesh!.bounds.Size.Y / 2 * lens.transform.lossyScale.Y, distance = sight.WorldToViewport(transform.position).Z;
        Vector3 center = lens.bounds.Center;
        if (distance > 0 && OnLens(transform.parent!.position).Length() < 1)
        {
            Vector2 bar = OnLens(transform.position);
            // Pulls a bar that lies past the rim back along its direction: (0, 1.2) becomes (0,
            // 0.85). At the very centre the division gives infinity and Min picks 1.
            bar *= MathF.Min(rim / bar.Length(), 1);
            transform.position = center + radius * (bar.X * sight.transform.right + bar.Y * sight.transform.up);
            // The first value shrinks the bar as the scope's picture does: the lens radius over
            // half the height that the sight camera sees at that distance. The second caps the
            // width, 230 * 0.0026 = 0.598 metres at full size, at 0.7 lens radii.
            return MathF.Min(radius / (distance * MathF.Tan(sight.fieldOfView * Angles.ToRadians / 2)), maxWidth * radius / (Size.X * MetresPerUnit));
        }
        Vector2 middle = OnScreen(center);
        // Outside the picture the bar keeps its place and size, unless it is within 1.3 lens radii
        // of the lens's centre on the screen.
        return Vector2.Distance(OnScreen(transform.position), middle) < 1.3f * Vector2.Distance(OnScreen(center + eye.transform.up * radius), middle) ? 0 : 1;

        // Maps the viewport's 0 to 1 to -1 to 1, so the picture's centre is (0, 0) and the rim has
        // length 1.
        Vector2 OnLens(Vector3 point) => sight.WorldToViewport(point) is var seen ? new(seen.X * 2 - 1, seen.Y * 2 - 1) : default;
        Vector2 OnScreen(Vector3 point) => eye.WorldToScreen(point) is var seen ? new(seen.X, seen.Y) : default;
    }

    private bool IsSeenFrom(Vector3 eye)
    {
        Vector3 head = transform.parent!.position;
        // The mask 1 lets only layer 0 block the line. Leaves have a test of their own, which
        // comes last.
        return Vector3.Distance(eye, head) < MaxDistance && !Physics.Linecast(eye, head, 1, TriggerQuery.Ignore) && !ProvingGround.IsBehindLeaves(eye, head);
    }
}
