using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>Makes an arrow or a thrown blade look like the parts the player fitted.</summary>
public sealed class BulletCamo : Component, IBulletCamo
{
    /// <summary>The arrow, which takes the finish of the fitted one.</summary>
    public PartModel? arrow;
    public IReadOnlyList<Renderer> bulletRenderers { get { arrow?.Build(); return [.. arrow?.finishRenderers.SelectMany(cover => cover) ?? []]; } }

    public bool knifeBullet;
    public Transform? bladeParent { get; set; }
    public Transform? hiltParent { get; set; }

    public bool IsAKnife() => knifeBullet;

    /// <summary>Moves the hilt to the blade's socket for it.</summary>
    public void SetupBullet(SceneObject activeBlade, SceneObject activeHilt)
    {
        if (activeBlade.GetComponent<PartModel>() is not { } blade || activeHilt.GetComponent<PartModel>() is not { } hilt) return;
        blade.Build();
        hilt.Build();
        if (blade.Socket(hilt.mountsAt)?.transform is { } seat) activeHilt.transform.SetPositionAndRotation(seat.position, seat.rotation);
    }
}
