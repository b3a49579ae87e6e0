namespace VantorFPSRuntime.WeaponModules;

/// <summary>Reloads a whole magazine at once.</summary>
public class WeaponStandardReloadSystem : WeaponReloadSystem
{
    public enum ReloadType
    {
        /// <summary>The remaining rounds are kept.</summary>
        Default,
        /// <summary>The remaining rounds are lost with the old magazine.</summary>
        Realistic,
    }

    public ReloadType reloadType;
    /// <summary>Seconds for a tactical reload and for an empty one.</summary>
    public float reloadClipTime = 3, reloadTime = 4;

    protected override IEnumerator ReloadProcessing()
    {
        yield return new WaitSeconds(ammoCount <= 0 ? reloadTime : reloadClipTime);
        if (reloadType == ReloadType.Realistic) RealisticCalculate(); else DefaultCalculate();
    }

    public ReloadType GetReloadType() => reloadType;
    public void SetReloadType(ReloadType value) => reloadType = value;
    public float GetBaseReloadTime() => reloadClipTime;
    public void SetBaseReloadTime(float value) => reloadClipTime = value;
    public float GetFullReloadTime() => reloadTime;
    public void SetFullReloadTime(float value) => reloadTime = value;
}
