/*
 * Works out how strongly and in which direction a camera shake acts, from the positions of its
 * source and the camera. Strength maps the distance to a factor from 0 to 1 and shapes it with
 * DegreeMath; Direction gives a displacement. Neither keeps state, so callers decide how often to
 * evaluate them.
 */
namespace VantorFPSRuntime.SystemModules;

public enum Degree { Linear, Quadratic, Cubic, Quadric }

internal static class DegreeMath
{
    /// <summary>
    /// Quadric is the fourth power; Linear and undefined values return x unchanged.
    /// </summary>
    public static float Power(float x, Degree degree) => degree switch
    {
        Degree.Quadratic => x * x,
        Degree.Cubic => x * x * x,
        Degree.Quadric => x * x * x * x,
        _ => x,
    };
}

/// <summary>Distance falloff for camera shakes.</summary>
public static class Attenuator
{
    public class StrengthAttenuationSettings
    {
        private float clippingDistance = 10, falloffScale = 50;
        private Degree falloffDegree = Degree.Quadratic;
        private Vector3 axesMultiplier = Vector3.One;

        public StrengthAttenuationSettings() { }
        public StrengthAttenuationSettings(float clippingDistance, float falloffScale, Degree falloffDegree, Vector3 axesMultiplier) =>
            (this.clippingDistance, this.falloffScale, this.falloffDegree, this.axesMultiplier) =
                (clippingDistance, falloffScale, falloffDegree, axesMultiplier);

        public float GetClippingDistance() => clippingDistance;
        public void SetClippingDistance(float value) => clippingDistance = value;
        public float GetFalloffScale() => falloffScale;
        public void SetFalloffScale(float value) => falloffScale = value;
        public Degree GetFalloffDegree() => falloffDegree;
        public void SetFalloffDegree(Degree value) => falloffDegree = value;
        public Vector3 GetAxesMultiplier() => axesMultiplier;
        public void SetAxesMultiplier(Vector3 value) => axesMultiplier = value;
    }

    /// <summary>1 up to the clipping distance, falling to 0 over the falloff scale.</summary>
    public static float Strength(StrengthAttenuationSettings settings, Vector3 sourcePosition, Vector3 cameraPosition)
    {
        // Scaling each axis first lets a multiplier of 0 ignore the distance along it.
        float distance = ((cameraPosition - sourcePosition) * settings.GetAxesMultiplier()).Length();
        // With the default settings, a distance of 35 gives 1 - 25 / 50 = 0.5, squared 0.25.
        // Clamping must come before the power, or a far camera would shake again: at 110 the base
        // is -1, whose square is 1.
        return DegreeMath.Power(Math.Clamp(1 - (distance - settings.GetClippingDistance()) / settings.GetFalloffScale(), 0, 1), settings.GetFalloffDegree());
    }

    /// <summary>Away from the source, in camera space.</summary>
    public static Displacement Direction(Vector3 sourcePosition, Vector3 cameraPosition, Quaternion cameraRotation)
    {
        // The conjugate of a unit quaternion is its inverse, so this turns a world direction into
        // the camera's axes.
        Vector3 away = Vector3.Transform(Displacement.Unit(cameraPosition - sourcePosition), Quaternion.Conjugate(cameraRotation));
        return new(away, new(away.Z, away.X, away.X));
    }
}
