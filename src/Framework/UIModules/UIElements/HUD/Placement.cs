using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

/// <summary>Shows and hides its object on other components' events.</summary>
public sealed class UIElementVisibility : Component
{
    public class VisibilityCallback : CallbackEvent;

    public VisibilityCallback enableCallback = new(), disableCallback = new();

    protected override void Awake()
    {
        enableCallback.RegisterCallback(() => sceneObject.SetActive(true));
        disableCallback.RegisterCallback(() => sceneObject.SetActive(false));
    }
}

/// <summary>Animates between its size and zero on other components' events.</summary>
public sealed class RectTransformResizer : Component
{
    /// <summary>The arguments are the duration in seconds and the easing curve.</summary>
    public class ResizeCallback : CallbackEvent<float, Curve>;

    public Vector2 size = Vector2.One;
    public ResizeCallback showCallback = new(), hideCallback = new();
    private CoroutineObject<Vector2, float, Curve> resizing = null!;

    protected override void Awake()
    {
        resizing = new(this);
        showCallback.RegisterCallback(ToOriginalSize);
        hideCallback.RegisterCallback(ToZeroSize);
    }

    public void ToOriginalSize(float duration, Curve curve) => resizing.Start(Resize, size, duration, curve, force: true);
    public void ToZeroSize(float duration, Curve curve) => resizing.Start(Resize, Vector2.Zero, duration, curve, force: true);

    private IEnumerator Resize(Vector2 target, float duration, Curve curve)
    {
        var rect = (RectTransform)transform;
        for (float passed = Time.deltaTime; passed < duration; passed += Time.deltaTime)
        {
            rect.SetSize(Vector2.Lerp(rect.size, target, Math.Clamp(curve.Evaluate(passed / duration), 0, 1)));
            yield return null;
        }
        rect.SetSize(target);
    }
}

/// <summary>Polls for the canvas's camera by tag until it is found.</summary>
public sealed class CanvasCameraInitializer : Component
{
    public string cameraTag = "";
    /// <summary>Seconds between attempts.</summary>
    public float searchRate = 0.5f;

    protected override void OnEnable() => StartRoutine(Search());

    private IEnumerator Search()
    {
        Canvas canvas = GetComponent<Canvas>()!;
        for (var pause = new WaitSeconds(searchRate); !canvas.worldCamera.IsAlive();)
        {
            canvas.worldCamera = SceneObject.FindWithTag(cameraTag)?.GetComponent<Camera>();
            if (!canvas.worldCamera.IsAlive()) yield return pause;
        }
    }
}

public enum Side { Top, Bottom, Left, Right }

/// <summary>Offsets an element to one side of its initial position, and flips the side when the reference object turns over.</summary>
public sealed class RectTransformPlacer : Component
{
    public Side side;
    /// <summary>Defaults to the root of its hierarchy.</summary>
    public Transform? relativeObject;
    public float smooth = 7.5f, offset = 0.1f;
    /// <summary>How far the object must turn over: 1 is upside down.</summary>
    public float tolerance = 0.2f;
    private Vector2 home;

    protected override void Awake()
    {
        home = ((RectTransform)transform).anchoredPosition;
        relativeObject ??= transform.root;
    }

    protected override void LateUpdate()
    {
        if (!relativeObject.IsAlive()) return;
        var rect = (RectTransform)transform;
        bool upright = side is Side.Top or Side.Bottom;
        float along = upright ? relativeObject.up.Y : relativeObject.right.X;
        float sign = (side is Side.Top or Side.Left ? 1 : -1) * (-along > tolerance ? -1 : 1);
        Vector2 target = home + (upright ? new(0, rect.size.Y + offset) : new Vector2(rect.size.X + offset, 0)) * sign;
        rect.anchoredPosition = Vector2.Lerp(rect.anchoredPosition, target, Math.Clamp(smooth * Time.deltaTime, 0, 1));
    }
}
