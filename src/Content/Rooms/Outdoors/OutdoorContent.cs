using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Registers the outdoor levels.</summary>
public static class OutdoorContent
{
    public static void Register()
    {
        Assets.RegisterTemplate(MelonFarm.Address, MelonFarm.Build);
        Assets.RegisterTemplate(RooftopDuel.Address, RooftopDuel.Build);
        Assets.RegisterTemplate(ValleyDuel.Address, ValleyDuel.Build);
        Assets.RegisterTemplate(TrialsCourse.Address, TrialsCourse.Build);
        Assets.RegisterTemplate(QuarryGallery.Address, QuarryGallery.Build);
        Assets.RegisterTemplate(Proving.ProvingGround.Address, Proving.ProvingGround.Build);
    }

    /// <summary>Sets up a camera for outdoors: sky, far plane and grading.</summary>
    public static void SetUpCamera(Camera camera) =>
        (camera.clear, camera.farClip, camera.exposure, camera.saturation) = (ClearMode.Sky, 2500, 0.85f, 0.92f);
}
