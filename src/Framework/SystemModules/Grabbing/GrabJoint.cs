using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime;

/// <summary>A physics prop that the player can grab and carry.</summary>
public class GrabJoint : Component, ICollisionEnter
{
    /// <summary>The carry position, in the carrier's local space.</summary>
    public Vector3 anchor = new(-0.35f, -0.5f, 2);
    /// <summary>Follow rate, per second.</summary>
    public float smooth = 5;
    /// <summary>An impact at this speed, in m/s, breaks the hold.</summary>
    public float breakVelocity = 15;
    public float breakDistance = 2.5f;
    /// <summary>A prop that something has kept this far from its carry position for a moment slips out of the hands. Zero: never.</summary>
    public float snagDistance;
    public bool freezeRotaion = true;
    /// <summary>Euler angles in degrees, in the carrier's local space.</summary>
    public Vector3 customRotation;

    [NotCloned] private Rigidbody? rigidbody;
    [NotCloned] private Collider? collider;
    [NotCloned] private CoroutineObject<Transform>? carrying, turning;

    public event Action? OnBreakCallback, OnDisconectBodyCallback;
    public event Action<Transform>? OnConnectBodyCallback;

    public Rigidbody? GetRigidbody() => rigidbody;
    public Collider? GetCollider() => collider;

    protected override void Awake() => (rigidbody, collider, carrying, turning) = (GetComponent<Rigidbody>(), GetComponent<Collider>(), new(this), new(this));
    protected override void OnDisable() => carrying!.Stop();

    public virtual void ConnectBody(Transform body)
    {
        ApplyGrabSettings();
        carrying!.Start(SavingConnection, body);
        turning!.Start(TurnWith, body, force: true);
        OnConnectBodyCallback?.Invoke(body);
    }
    public virtual void DisconnectBody()
    {
        carrying!.Stop();
        ApplyDefaultSettings();
        OnDisconectBodyCallback?.Invoke();
    }

    protected virtual void ApplyGrabSettings() { if (rigidbody is not null) (rigidbody.useGravity, rigidbody.freezeRotation) = (false, freezeRotaion); }
    protected virtual void ApplyDefaultSettings()
    {
        if (rigidbody is not null) (rigidbody.velocity, rigidbody.useGravity, rigidbody.freezeRotation) = (Vector3.Zero, true, false);
    }

    protected virtual IEnumerator SavingConnection(Transform body)
    {
        float snagged = 0;
        // The prop moves once a physics step, its carrier once a frame: unless it follows where the carrier will be at the step, it shakes in the hands.
        // A carrier with a rigidbody is there already, except for its turn.
        Rigidbody? carrier = Root(body).GetComponent<Rigidbody>() is { isKinematic: false } stepped ? stepped : null;
        (Vector3 seen, Vector3 handVelocity, double seenAt) = (default, default, double.PositiveInfinity);
        while (rigidbody is not null)
        {
            Vector3 place = body.TransformPoint(anchor), moved = place - (carrier?.transform.position ?? default);
            double movedAt = Time.timeAsDouble - Time.deltaTime;
            if (movedAt > seenAt) handVelocity = (moved - seen) / (float)(movedAt - seenAt);
            if (movedAt != seenAt) (seen, seenAt) = (moved, movedAt);
            Vector3 way = place + handVelocity * (float)(Time.fixedTimeAsDouble - movedAt) - transform.position;
            rigidbody.velocity = way * smooth + handVelocity + (carrier?.velocity ?? default);
            snagged = snagDistance > 0 && way.Length() > snagDistance ? snagged + Time.fixedDeltaTime : 0;
            if (snagged > SnagTime || Vector3.Distance(transform.position, Root(body).position) >= breakDistance) { Break(); yield break; }
            yield return NextStep;
        }
    }
    /// <summary>Turns the prop once a frame, like its carrier's view. Once a physics step, it would jerk whenever the carrier looks around.</summary>
    private IEnumerator TurnWith(Transform body)
    {
        while (carrying!.IsProcessing())
        {
            Quaternion wanted = body.rotation * Angles.ToRotation(customRotation);
            transform.rotation = Quaternion.Lerp(transform.rotation, wanted, Math.Clamp(smooth * Time.deltaTime, 0, 1));
            yield return null;
        }
    }

    private const float SnagTime = 0.25f;
    private static readonly WaitFixedStep NextStep = new();
    private static Transform Root(Transform of) { while (of.parent is { } above) of = above; return of; }

    public virtual void OnCollisionEnter(Collision collision) { if (collision.relativeVelocity.Length() >= breakVelocity) Break(); }
    private void Break()
    {
        ApplyDefaultSettings();
        OnBreakCallback?.Invoke();
    }

    public Vector3 GetAnchor() => anchor;
    public void SetAnchor(Vector3 value) => anchor = value;
    public float GetSmooth() => smooth;
    public void SetSmooth(float value) => smooth = value;
    public float GetBreakVelocity() => breakVelocity;
    public void SetBreakVelocity(float value) => breakVelocity = value;
    public float GetBreakDistance() => breakDistance;
    public void SetBreakDistance(float value) => breakDistance = value;
    public bool FreezeRotaion() => freezeRotaion;
    public void FreezeRotaion(bool value) => freezeRotaion = value;
    public Vector3 GetCustomRotation() => customRotation;
    public void SetCustomRotation(Vector3 value) => customRotation = value;
}
