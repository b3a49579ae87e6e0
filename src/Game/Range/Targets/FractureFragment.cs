namespace Tolerance.Game;

/// <summary>One of the fragments into which a destructible is cut. They hang frozen and hidden behind the intact model until the first one is freed.</summary>
public sealed class FractureFragment : Component
{
    /// <summary>Frees all fragments under the same parent with this one.</summary>
    public bool unfreezeAll;
    public SceneObject intact = null!;
    public SceneEvent onUnfrozen = new();

    public void Unfreeze()
    {
        Transform group = transform.parent!;
        if (intact.activeSelf)
        {
            intact.SetActive(false);
            group.sceneObject.SetActive(true);
            group.SetParent(group.parent!.parent); // loose fragments outlast the object
        }
        foreach (FractureFragment one in unfreezeAll ? group.sceneObject.GetComponentsInChildren<FractureFragment>() : [this])
        {
            var body = one.GetComponent<Rigidbody>()!;
            (body.isKinematic, body.constraints) = (false, default);
        }
        onUnfrozen.Invoke();
    }
}
