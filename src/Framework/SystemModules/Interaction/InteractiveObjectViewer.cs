/*
 * Checks in each LateUpdate what the view ray hits and keeps at most one interactive object
 * active. When the hit changes, the old object is deactivated before the new one is activated,
 * with this component's transform as the user.
 */
namespace VantorFPSRuntime.SystemModules;

/// <summary>Raycasts from the view point and activates the interactive object in range.</summary>
public class InteractiveObjectViewer : Component
{
    public Transform? viewPoint;
    public float range = 1.75f;
    public int cullingLayer = 1;
    public TriggerQuery triggerInteraction = TriggerQuery.Global;
    [NotCloned] private InteractiveObject? activeObject;
    private bool isViewing = true;

    public void IsViewing(bool value) => isViewing = value;
    /// <summary>The object being looked at.</summary>
    public InteractiveObject? GetActiveObject() => activeObject.IsAlive() ? activeObject : null;

    protected override void LateUpdate()
    {
        InteractiveObject? seen = isViewing && viewPoint.IsAlive()
            && Physics.Raycast(viewPoint.position, viewPoint.forward, range, out RaycastHit hit, cullingLayer, triggerInteraction)
            ? hit.transform.GetComponent<InteractiveObject>() : null;
        // An unchanged target ends the update here, so Activate is called once per look and not in
        // each frame.
        if (seen == activeObject) return;
        ClearActiveObject();
        activeObject = seen;
        seen?.Activate(transform);
    }
    /// <summary>
    /// No further LateUpdate would release the object, so its prompt would otherwise stay.
    /// </summary>
    protected override void OnDisable() => ClearActiveObject();

    private void ClearActiveObject()
    {
        if (activeObject.IsAlive()) activeObject.Diactivate();
        activeObject = null;
    }
}
