using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime;

/// <summary>
/// Grabs, carries, drops and throws physics props. Grabbing holsters the weapon. The prop is dropped when the player equips an item, takes hold of a ladder,
/// dies, turns ragdoll or is disabled.
/// </summary>
public class GrabbingSystem : Component
{
    /// <summary>Aims the grab ray and the throw.</summary>
    public Transform playerCamera = null!;
    /// <summary>The transform that a carried prop follows.</summary>
    public Transform attachBody = null!;
    public float throwForce = 20;
    public AudioClip? throwSound;
    public float grabRange = 1.5f;
    public int cullingLayer = Layers.All;

    [NotCloned] private Collider? collider;
    [NotCloned] private AudioSource? audioSource;
    [NotCloned] private IHealth? health;
    [NotCloned] private GrabJoint? storedGrabJoint;
    [NotCloned] private bool isGrabbing;

    public event Action<SceneObject>? OnGrabCallback;
    public event Action? OnDropCallback, OnThrowCallback;

    protected override void Awake()
    {
        (collider, audioSource, health) = (GetComponent<Collider>(), GetComponent<AudioSource>(), GetComponent<IHealth>());
        if (GetComponentInChildren<DynamicRagdoll>(includeInactive: true) is { } ragdoll) ragdoll.OnSimulateRagdollCallback += Drop;
        if (GetComponent<InventorySystem>() is not { } inventory) return;
        OnGrabCallback += _ => inventory.FreeHands();
        OnDropCallback += () => inventory.HideItem(false);
        OnThrowCallback += () => inventory.HideItem(false);
        inventory.OnEquipStartedCallback += _ => Drop();
    }
    protected override void OnEnable()
    {
        InputReceiver.GrabObjectAction.performed += OnGrabAction;
        InputReceiver.ThrowObjectAction.performed += OnThrowAction;
    }
    protected override void OnDisable()
    {
        InputReceiver.GrabObjectAction.performed -= OnGrabAction;
        InputReceiver.ThrowObjectAction.performed -= OnThrowAction;
        Drop();
    }
    protected override void Update()
    {
        if (storedGrabJoint is null) return;
        if (!storedGrabJoint.IsAlive()) Release()?.Invoke(); // destroyed while carried
        else if (health?.IsAlive() == false) Drop();
    }

    protected void OnGrabAction(InputContext context)
    {
        if (isGrabbing) Drop();
        else Grab(FindTarget());
    }

    /// <summary>The prop that the grab key would pick up now.</summary>
    public GrabJoint? FindTarget() =>
        Physics.Raycast(playerCamera.position, playerCamera.forward, grabRange, out RaycastHit hit, cullingLayer, TriggerQuery.Ignore)
            ? hit.transform.GetComponent<GrabJoint>() : null;
    protected void OnThrowAction(InputContext context) { if (isGrabbing) Throw(throwForce); }

    public void Grab(GrabJoint? joint)
    {
        if (!joint.IsAlive()) return;
        (storedGrabJoint, isGrabbing) = (joint, true);
        SetCollision(joint, false);
        joint.OnBreakCallback += Drop; // before the carry loop's first step, which may break the hold
        joint.ConnectBody(attachBody);
        if (isGrabbing) OnGrabCallback?.Invoke(joint.sceneObject);
    }

    public void Drop() => Release()?.Invoke();

    public void Throw(float force)
    {
        if (storedGrabJoint is not { } joint) return;
        Release();
        joint.GetRigidbody()?.AddForce(playerCamera.forward * force, ForceMode.Impulse);
        audioSource?.PlayOneShot(throwSound);
        OnThrowCallback?.Invoke();
    }

    /// <summary>Clears the hold before any event is raised, because a listener may grab another prop.</summary>
    /// <returns>The drop callback to invoke; null if nothing was held.</returns>
    private Action? Release()
    {
        if (storedGrabJoint is not { } joint) return null;
        (storedGrabJoint, isGrabbing) = (null, false);
        if (joint.IsAlive())
        {
            joint.OnBreakCallback -= Drop;
            joint.DisconnectBody();
            SetCollision(joint, true);
        }
        return OnDropCallback ?? (static () => { });
    }

    private void SetCollision(GrabJoint joint, bool collide)
    {
        if (collider is not null && joint.GetCollider() is { } other) Physics.IgnoreCollision(collider, other, !collide);
    }

    public Transform GetPlayerCamera() => playerCamera;
    public void SetPlayerCamera(Transform value) => playerCamera = value;
    public Transform GetAttachBody() => attachBody;
    public void SetAttachBody(Transform value) => attachBody = value;
    public float GetThrowForce() => throwForce;
    public void SetThrowForce(float value) => throwForce = value;
    public AudioClip? GetThrowSound() => throwSound;
    public void SetThrowSound(AudioClip? value) => throwSound = value;
    public float GetGrabRange() => grabRange;
    public void SetGrabRange(float value) => grabRange = value;
    public int GetGrabLayer() => cullingLayer;
    public void SetGrabLayer(int value) => cullingLayer = value;
    public bool IsGrabbing() => isGrabbing;
    public void IsGrabbing(bool value) => isGrabbing = value;
    public AudioSource? GetAudioSource() => audioSource;
}
