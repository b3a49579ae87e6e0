/*
 * Turns input into a velocity and hands it to the derived class's Move. FixedUpdate refreshes the
 * ground and wall probes, and Update refreshes the input; GetUpdateMode decides which of the two
 * also runs MovementStep. That step smooths, computes new targets, builds the movement vector,
 * adds gravity and moves. The vector is kept between steps, since movement in the air continues
 * from its last value.
 */
using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

/// <summary>Whether a controller moves every frame or every physics step.</summary>
public enum UpdateMode { None, Frame, PhysicsStep }

public interface IControllerKinematic { bool IsKinematic(); void IsKinematic(bool value); }

/// <summary>Adds walking and gravity. Each step smooths towards the previous step's targets.</summary>
public abstract partial class MovableController : PawnController, IControllerKinematic, IRestorable
{
    /// <summary>Soles sink into the floor by a hair: from there the wall probe would hit the next board's side.</summary>
    private const float SoleClearance = 0.05f;
    /// <summary>
    /// While isKinematic is true, MovementStep is skipped, but the probes and input reading go on.
    /// </summary>
    [NotCloned] private bool isKinematic, hasWallObstacle;
    [NotCloned] private Vector3 wallNormal;
    [NotCloned] protected internal float speed;
    [NotCloned] private float smoothedSpeed, smoothedInputMagnitude;
    [NotCloned] private Vector3 direction, smoothedDirection;
    /// <summary>
    /// Carries the fall speed and air momentum from step to step, so clearing it also ends a fall.
    /// </summary>
    [NotCloned] protected internal Vector3 movementVector;
    [NotCloned] private Vector2 smoothedControlInput;

    /// <summary>Raised with the movement vector for each step in which the body actually moves.</summary>
    public event Action<Vector3>? OnMoveCallback;

    public virtual bool IsKinematic() => isKinematic;
    public virtual void IsKinematic(bool value) => isKinematic = value;
    public float GetSpeed() => speed;
    public Vector3 GetMovementDirection() => direction;
    public virtual bool IsMoving() => isGrounded && HasInput && !hasWallObstacle;

    public virtual Vector3 GetGravityDirection() => Physics.gravity;
    public virtual Vector3 GetForwardDirection() => transform.forward;
    public virtual Vector3 GetRightDirection() => transform.right;
    /// <summary>
    /// Compares a squared distance, so the limit is a difference of 1e-5 between the normals, about
    /// 0.0006 degrees.
    /// </summary>
    public bool OnSlope() => Vector3.DistanceSquared(GetGroundHitInfo().normal, transform.up) >= 1e-10f;
    public Vector3 FlattenSlopes(Vector3 vector)
    {
        Vector3 normal = GetGroundHitInfo().normal;
        // Removes the part of the vector along the normal and does not restore its length: a unit
        // vector pointing straight up a 45-degree slope comes out about 0.71 long. A zero normal
        // leaves the vector as it is.
        return normal == default ? vector : vector - normal * Vector3.Dot(vector, normal);
    }

    protected abstract void Move(Vector3 velocity);
    public abstract UpdateMode GetUpdateMode();
    protected float StepDeltaTime => GetUpdateMode() == UpdateMode.Frame ? Time.deltaTime : Time.fixedDeltaTime;

    protected override void FixedUpdate()
    {
        // Must come first, as the movement step below relies on this step's isGrounded and ground
        // hit.
        base.FixedUpdate();
        // Casts along the direction that the last movement step computed, since this step's isn't
        // known yet.
        hasWallObstacle = Physics.Raycast(transform.position + transform.up * SoleClearance, direction,
            wallCheckRange + wallCheckRadius, out RaycastHit wall, wallCullingLayer, TriggerQuery.Ignore);
        wallNormal = wall.normal;
        if (!isKinematic && GetUpdateMode() == UpdateMode.PhysicsStep) MovementStep();
    }
    protected override void Update()
    {
        base.Update();
        if (!isKinematic && GetUpdateMode() == UpdateMode.Frame) MovementStep();
    }

    private void MovementStep()
    {
        if (StepDeltaTime <= 0) return; // paused
        SmoothingInput(ref smoothedControlInput, smoothControlInputValue);
        // The switch is tested here, while the other three smoothing methods test theirs inside
        // and use a factor of 1 when off.
        if (smoothSpeed) SmoothingSpeed(ref smoothedSpeed, smoothSpeedValue); else smoothedSpeed = speed;
        SmoothingDirection(ref smoothedDirection, smoothDirectionValue);
        SmoothingInputMagnitude(ref smoothedInputMagnitude, smoothInputMagnitudeValue);
        speed = CalculateSpeed();
        // Uses the input already smoothed in this step; smoothedDirection follows this new
        // direction only from the next step on.
        direction = CalculateDirection(smoothedControlInput);
        movementVector = CalculateMovement(smoothedDirection, smoothedSpeed, smoothedInputMagnitude);
        // Comes after CalculateMovement, which in the air passes the old Y through for gravity to
        // build on.
        ApplyGravity(ref movementVector);
        Move(movementVector);
        if (GetVelocity().LengthSquared() >= 1e-10f) OnMoveCallback?.Invoke(movementVector);
    }

    /// <summary>
    /// Normalizing keeps diagonals from being faster: (1, 1) becomes about (0.71, 0.71). The
    /// HasInput test avoids normalizing a zero vector, which would give NaN.
    /// </summary>
    private Vector2 UnitInput => HasInput ? Vector2.Normalize(inputVector) : default;
    /// <summary>The lerp factor of a smoothing rate for this step.</summary>
    protected float LerpFactor(float rate) => Math.Clamp(StepDeltaTime * rate, 0, 1);

    protected virtual void SmoothingInput(ref Vector2 value, float smoothTime) =>
        value = Vector2.Lerp(value, UnitInput, smoothControlInput ? LerpFactor(smoothTime) : 1);
    protected virtual void SmoothingSpeed(ref float value, float smoothTime) => value += (speed - value) * LerpFactor(smoothTime);
    protected virtual void SmoothingDirection(ref Vector3 value, float smoothTime) =>
        value = Vector3.Lerp(value, direction, smoothDirection ? LerpFactor(smoothTime) : 1);
    /// <summary>
    /// The target is either 0 or 1, so this value fades movement in and out as input starts and
    /// stops.
    /// </summary>
    protected virtual void SmoothingInputMagnitude(ref float value, float smoothTime) =>
        value += (UnitInput.Length() - value) * (smoothInputMagnitude ? LerpFactor(smoothTime) : 1);

    protected virtual float CalculateSpeed() => HasInput ? walkSpeed : 0;
    protected virtual Vector3 CalculateDirection(Vector2 controlInput) =>
        FlattenSlopes(GetForwardDirection() * controlInput.Y + GetRightDirection() * controlInput.X);

    protected virtual Vector3 CalculateMovement(Vector3 direction, float speed, float inputMagnitude)
    {
        Vector3 wanted = direction * speed * inputMagnitude;
        // A negative dot product means moving into the wall, and only that part is removed. With
        // wanted (5, 0, 3) and normal (-1, 0, 0) the product is -5 and the result (0, 0, 3);
        // moving away leaves wanted unchanged.
        if (isGrounded) return hasWallObstacle ? wanted - wallNormal * MathF.Min(Vector3.Dot(wanted, wallNormal), 0) : wanted; // slide along walls
        // At 0.02 seconds, input steers by 2% per step; without input the factor is 0.0002, so the
        // body keeps nearly all its momentum.
        float steering = LerpFactor(HasInput ? AirSteering : 0.01f);
        return new(float.Lerp(movementVector.X, wanted.X, steering), movementVector.Y, float.Lerp(movementVector.Z, wanted.Z, steering));
    }
    /// <summary>Air control rate, per second.</summary>
    protected virtual float AirSteering => 1;

    protected virtual void ApplyGravity(ref Vector3 movementVector)
    {
        Vector3 gravity = GetGravityDirection();
        if (!isGrounded)
        {
            // Drops fall speed that the body didn't reach: a requested -6 with an actual 0 becomes
            // 0, and with an actual -4 becomes -4. Upward speed passes unchanged.
            movementVector.Y = FallSpeed.Limit(movementVector.Y, GetVelocity().Y);
            movementVector += gravity * (gravityMultiplier * StepDeltaTime);
        }
        else if (stickGroundForce > 0 && gravity.Length() > 1e-5f) movementVector += Vector3.Normalize(gravity) * stickGroundForce;
    }

    /// <summary>
    /// Clears what the steps carry over, so old motion doesn't resume. The kinematic flag and probe
    /// results stay.
    /// </summary>
    public virtual void Restore()
    {
        (speed, smoothedSpeed, smoothedInputMagnitude) = (0, 0, 0);
        (direction, smoothedDirection, smoothedControlInput, movementVector) = (default, default, default, default);
    }

    public bool HasWallObstacle() => hasWallObstacle;
    public Vector3 GetMovementVector() => movementVector;
}
