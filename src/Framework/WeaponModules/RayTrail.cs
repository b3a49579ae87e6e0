/*
 * Draws a shot as a line and fades it until the object goes back to its pool. Awake caches the
 * line renderer and its initial colours, so it must run before the first Visualize. The Visualize
 * overloads all end in the one that takes start, end, duration and curve; it places the line,
 * restores those colours and starts the coroutine. The coroutine fades the line frame by frame and
 * then calls Push.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>The tracer of a hitscan shot. It fades out and returns to the pool.</summary>
public class RayTrail : PoolObject
{
    public float duration = 3;
    public Curve curve = Curve.EaseInOut();
    [NotCloned] private LineRenderer? lineRenderer;
    [NotCloned] private Color startColor, endColor;
    [NotCloned] private CoroutineObject<float, Curve>? visualizeCoroutine;

    protected override void Awake()
    {
        base.Awake();
        (lineRenderer, visualizeCoroutine) = (GetComponent<LineRenderer>(), new(this));
        // The fade overwrites the renderer's colours, so the initial ones are kept for Visualize
        // to restore on reuse.
        if (lineRenderer is not null) (startColor, endColor) = (lineRenderer.startColor, lineRenderer.endColor);
    }
    protected override void OnDisable() => visualizeCoroutine!.Stop();

    public void Visualize(Vector3 start, Vector3 end) => Visualize(start, end, duration, curve);
    /// <summary>
    /// The length of direction scales the range: (0, 0, 2) with range 50 ends 100 units away.
    /// </summary>
    public void Visualize(Vector3 origin, Vector3 direction, float range) => Visualize(origin, origin + direction * range);
    public void Visualize(Vector3 origin, Vector3 direction, float range, float duration, Curve curve) =>
        Visualize(origin, origin + direction * range, duration, curve);
    public void Visualize(Vector3 start, Vector3 end, float duration, Curve curve)
    {
        lineRenderer!.SetPosition(0, start);
        lineRenderer.SetPosition(1, end);
        (lineRenderer.startColor, lineRenderer.endColor) = (startColor, endColor);
        visualizeCoroutine!.Start(VisualizeProcessing, duration, curve, force: true);
    }

    private IEnumerator VisualizeProcessing(float duration, Curve curve)
    {
        for (float t = 0; t < 1;)
        {
            // A duration of zero or less adds 1 at once, so the loop runs a single time. With 0.5
            // seconds and a frame of 0.1, t grows by 0.2.
            t += duration > 0 ? Time.deltaTime / duration : 1;
            float faded = Math.Clamp(curve.Evaluate(t), 0, 1);
            // The fade compounds from frame to frame.
            lineRenderer!.startColor = Color.Lerp(lineRenderer.startColor, Color.clear, faded);
            lineRenderer.endColor = Color.Lerp(lineRenderer.endColor, Color.clear, faded);
            yield return null;
        }
        Push();
    }
}
