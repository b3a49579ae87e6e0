using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.SystemModules.ControllerModules;

/// <summary>A controller that can hand its movement over to a ladder.</summary>
public interface IClimber
{
    CharacterController Body { get; }
    Vector2 GetMovementInput();
    /// <summary>Look sensitivity and pitch limits.</summary>
    (Vector2 Sensitivity, Vector2 Limits) LookSettings { get; set; }
    void SetExternalControl(bool toOther);
    void Launch(float force, Vector3 direction);
}

/// <summary>Starts climbing when the player walks into a ladder, and moves the player along it.</summary>
public class LadderClimbSystem : Component
{
    private const float TopTolerance = 0.5f, StepOffForce = 3.4f, IgnoreLadderSeconds = 0.7f, DegreesPerSecond = 360;

    public LadderClimbLocomotion ladderClimbLocomotion = new();
    public float ladderCheckRange = 0.2f, ladderCheckRadius = 0.1f;
    public int cullingLayer = Layers.All;
    /// <summary>Holsters the equipped item while climbing, and draws it again afterwards.</summary>
    public bool hideOnLadder, getBackOnStop;
    public bool clampHorizontalRotation;
    public Vector2 cameraSensitivity = new(10, 10);
    /// <summary>Pitch limits, and yaw limits around the ladder's facing, in degrees.</summary>
    public Vector2 clampCameraVerticalRotation = new(-10, 75), clampCameraHorizontalRotation = new(-15, 15);
    [NotCloned] private IClimber controller = null!;
    [NotCloned] private InventorySystem? inventory;
    [NotCloned] private bool wasArmed, isClimbing, isRecentlyClimbed, checkGrounded;
    /// <summary>Entered from above: first the body crosses the edge, then forward leads down until it is released.</summary>
    [NotCloned] private bool crossesEdge, forwardLeadsDown;
    [NotCloned] private (Vector2 Sensitivity, Vector2 Limits) storedLook;
    [NotCloned] private Vector3 storedTargetPosition, moveVector;
    [NotCloned] private Collider? ignoredLadder;
    [NotCloned] private float ignoreUntil;
    [NotCloned] private Vector2 storedClampCameraHorizontalRotation;
    private static readonly RaycastHit[] below = new RaycastHit[8];

    public bool IsClimbing() => isClimbing;
    /// <summary>The ladder being climbed, or null.</summary>
    public Collider? GetLadder() => isClimbing ? ladderClimbLocomotion.Ladder : null;

    protected override void Awake()
    {
        (controller, inventory) = (GetComponent<IClimber>()!, GetComponent<InventorySystem>());
        ladderClimbLocomotion.Initialize(controller);
    }
    protected override void OnDisable()
    {
        if (isClimbing) StopClimb();
        RestoreLadder();
    }

    protected override void Update()
    {
        if (Time.time >= ignoreUntil) RestoreLadder();
        if (!isClimbing) { CheckLadder(); return; }
        if (crossesEdge) { CrossEdge(); return; }
        CheckGroundHandler();
        if (clampHorizontalRotation) ClampYaw();
        Vector2 input = controller.GetMovementInput();
        forwardLeadsDown &= input.Y > 0;
        if (forwardLeadsDown) input = -input;
        if (IsJumpDown())
        {
            bool steps = IsAtTop && input.Y > 0;
            Vector3 ahead = ladderClimbLocomotion.Ahead;
            StopClimb();
            if (steps) StepOver(ahead);
            return;
        }
        Vector3 direction = ladderClimbLocomotion.CalculateDirection(input);
        moveVector = ladderClimbLocomotion.CalculateMoveVector(moveVector, direction * ladderClimbLocomotion.CalculateSpeed());
        if (ladderClimbLocomotion.UseGravity()) moveVector += Physics.gravity * Time.deltaTime;
        if (ladderClimbLocomotion.CheckGround() && HasGround) moveVector.Y = MathF.Max(moveVector.Y, 0);
        transform.position += moveVector * Time.deltaTime;
    }

    /// <summary>Moves the body over the top edge to the ladder's front, and down far enough to hold on, while it turns to face the rungs.</summary>
    private void CrossEdge()
    {
        Vector3 left = storedTargetPosition - Vector3.UnitY * (2 * TopTolerance) - transform.position, aside = left with { Y = 0 };
        left = aside.Length() > 0.01f ? aside : new(0, MathF.Min(left.Y, 0), 0);
        float step = ladderClimbLocomotion.CalculateSpeed() * Time.deltaTime;
        crossesEdge = left != default;
        transform.position += left.Length() > step ? Vector3.Normalize(left) * step : left;
        if (clampHorizontalRotation) TurnBack(maxDeviation: 0);
    }

    /// <summary>
    /// Hops over the top edge without the ladder's collider, whose rails extend above it: neither an obstacle nor ground, on which the player could turn aside.
    /// </summary>
    private void StepOver(Vector3 ahead)
    {
        if ((ignoredLadder = ladderClimbLocomotion.Ladder) is { } rails) rails.enabled = false;
        ignoreUntil = Time.time + IgnoreLadderSeconds;
        controller.Launch(StepOffForce, Vector3.UnitY + ahead * 0.75f);
    }
    private void RestoreLadder()
    {
        if (ignoredLadder.IsAlive()) ignoredLadder.enabled = true;
        ignoredLadder = null;
    }

    public virtual void CheckLadder()
    {
        if (isClimbing || ignoredLadder is not null) return;
        if (controller.GetMovementInput().Y <= 0)
        {
            isRecentlyClimbed = false; // after a jump off, the next press forward takes hold again
            return;
        }
        CharacterController body = controller.Body;
        Vector3 from = transform.TransformPoint(body.center);
        float reach = ladderCheckRange + body.radius;
        if (!Physics.SphereCast(from, ladderCheckRadius, transform.forward, reach, out RaycastHit hit, cullingLayer, TriggerQuery.Ignore))
            isRecentlyClimbed = false;
        else if (!isRecentlyClimbed && !IsUnder(hit.collider) && hit.transform.GetComponent<InteractiveLadder>() is { } ladder)
            StartClimb(ladder, hit.collider);
    }

    /// <summary>Whether the player is behind a ladder and below the floor that it leads to, where forward would lead into the ground.</summary>
    private bool IsUnder(Collider ladder) => Vector3.Dot(transform.position - ladder.bounds.Center, ladder.transform.forward) > 0
        && transform.position.Y < ladder.bounds.Max.Y - 3 * TopTolerance;

    public virtual void StartClimb(InteractiveLadder ladder, Collider ladderCollider)
    {
        SaveCameraSettings();
        CalculateHorizontalRotation(ladder);
        ApplyLocomotion(ladder, ladderCollider);
        (storedTargetPosition, isClimbing, checkGrounded, moveVector) = (ladderClimbLocomotion.GetTargetPosition(), true, false, default);
        crossesEdge = forwardLeadsDown = Vector3.Dot(transform.position - ladderCollider.bounds.Center, ladderClimbLocomotion.Ahead) > 0;
        if (!hideOnLadder || inventory is null) return;
        GetComponent<GrabbingSystem>()?.Drop(); // draws the item that the prop had replaced
        wasArmed = inventory.IsEquipped() || inventory.IsBusy;
        inventory.FreeHands();
        inventory.HandsOccupied = true;
    }
    public virtual void StopClimb()
    {
        LoadCameraSettings();
        ResetLocomotion();
        (isClimbing, isRecentlyClimbed) = (false, controller.GetMovementInput().Y > 0);
        if (!hideOnLadder || inventory is null) return;
        inventory.HandsOccupied = false;
        // Not HideItem: after a short climb the item may still be on its way to the holster.
        if (getBackOnStop && wasArmed) inventory.UseItem(inventory.ChosenItem);
    }

    private bool IsAtTop => Vector3.Distance(transform.position, storedTargetPosition) < TopTolerance;
    public virtual bool IsJumpDown() => !isClimbing || InputReceiver.JumpAction.WasPressedThisFrame() || HasGround
        && (checkGrounded || controller.GetMovementInput().Y < 0) || IsAtTop;
    /// <summary>A thin ray: a wider probe would hit the ladder's rungs. Loose objects, such as a dropped gun, are no ground.</summary>
    private bool HasGround
    {
        get
        {
            int count = Physics.RaycastAll(transform.position + Vector3.UnitY * 0.2f, -Vector3.UnitY, 0.25f, below, cullingLayer, TriggerQuery.Ignore);
            for (int i = 0; i < count; i++) if (below[i].rigidbody is not { isKinematic: false }) return true;
            return false;
        }
    }
    /// <summary>Ground ends the climb only after the climber has left it once.</summary>
    public void CheckGroundHandler() { if (!HasGround) checkGrounded = true; }

    protected virtual void SaveCameraSettings() => storedLook = controller.LookSettings;
    protected virtual void LoadCameraSettings()
    {
        // Settings saved during the climb have replaced the ladder's sensitivity, and stay.
        Vector2 sensitivity = controller.LookSettings.Sensitivity;
        controller.LookSettings = (sensitivity == cameraSensitivity ? storedLook.Sensitivity : sensitivity, storedLook.Limits);
    }
    public void ApplyLocomotion(InteractiveLadder ladder, Collider ladderCollider)
    {
        controller.SetExternalControl(true);
        ladderClimbLocomotion.SetLadder(ladder, ladderCollider);
        controller.LookSettings = (cameraSensitivity, clampCameraVerticalRotation);
    }
    public void ResetLocomotion() => controller.SetExternalControl(false);

    public void CalculateHorizontalRotation(InteractiveLadder ladder)
    {
        float yaw = Angles.FromRotation(Angles.Look(-ladder.transform.forward, Vector3.UnitY) * Angles.ToRotation(ladder.rotationOffset)).Y;
        storedClampCameraHorizontalRotation = new Vector2((yaw + 360) % 360) + clampCameraHorizontalRotation;
    }

    /// <summary>Clamps the yaw while climbing.</summary>
    private void ClampYaw() => TurnBack((storedClampCameraHorizontalRotation.Y - storedClampCameraHorizontalRotation.X) / 2);
    private void TurnBack(float maxDeviation)
    {
        float facing = (storedClampCameraHorizontalRotation.X + storedClampCameraHorizontalRotation.Y) / 2;
        float excess = MathF.IEEERemainder(Angles.FromRotation(transform.rotation).Y - facing, 360), step = DegreesPerSecond * Time.deltaTime;
        excess -= Math.Clamp(excess, -maxDeviation, maxDeviation);
        if (excess != 0) transform.localRotation *= Angles.ToRotation(0, Math.Clamp(-excess, -step, step), 0);
    }

    public bool GetHideOnLadder() => hideOnLadder;
    public void SetHideOnLadder(bool value) => hideOnLadder = value;
    public bool GetGetBackOnStop() => getBackOnStop;
    public void SetGetBackOnStop(bool value) => getBackOnStop = value;
    public bool ClampHorizontalRotation() => clampHorizontalRotation;
    public void ClampHorizontalRotation(bool value) => clampHorizontalRotation = value;
    public LadderClimbLocomotion GetLadderClimbLocomotion() => ladderClimbLocomotion;
    public void SetLadderClimbLocomotion(LadderClimbLocomotion value) => ladderClimbLocomotion = value;
    public float GetLadderCheckRange() => ladderCheckRange;
    public void SetLadderCheckRange(float value) => ladderCheckRange = value;
    public float GetLadderCheckRadius() => ladderCheckRadius;
    public void SetLadderCheckRadius(float value) => ladderCheckRadius = value;
    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;
    public Vector2 GetCameraSensitivity() => cameraSensitivity;
    public void SetCameraSensitivity(Vector2 value) => cameraSensitivity = value;
    public Vector2 GetClampCameraVerticalRotation() => clampCameraVerticalRotation;
    public void SetClampCameraVerticalRotation(Vector2 value) => clampCameraVerticalRotation = value;
    public Vector2 GetClampCameraHorizontalRotation() => clampCameraHorizontalRotation;
    public void SetClampCameraHorizontalRotation(Vector2 value) => clampCameraHorizontalRotation = value;
}
