namespace VantorFPSRuntime.WeaponModules;

/// <summary>A weapon that takes a whole magazine at once.</summary>
public class WeaponStandardReloadSystem : WeaponReloadSystem
{
    public enum ReloadType
    {
        /// <summary>What is left in the magazine stays in it.</summary>
        Default,
        /// <summary>It goes away with the old magazine.</summary>
        Realistic,
    }

    public ReloadType reloadType;
    /// <summary>Seconds with something left in the magazine, and from nothing.</summary>
    public float reloadClipTime = 3, reloadTime = 4;

    public ReloadType GetReloadType() => reloadType;
    public void SetReloadType(ReloadType value) => reloadType = value;
    public float GetBaseReloadTime() => reloadClipTime;
    public void SetBaseReloadTime(float value) => reloadClipTime = value;
    public float GetFullReloadTime() => reloadTime;
    public void SetFullReloadTime(float value) => reloadTime = value;

    protected override IEnumerator ReloadProcessing()
    {
        yield return new WaitSeconds(ammoCount <= 0 ? reloadTime : reloadClipTime);
        if (reloadType == ReloadType.Realistic) RealisticCalculate(); else DefaultCalculate();
    }
}
