namespace VantorFPSRuntime.CoreModules.Mathematics;

/// <summary>The corners of a camera's near clip plane.</summary>
public struct ClipPlanePoints { public Vector3 UpperLeft, UpperRight, LowerLeft, LowerRight; }

public static partial class Math
{
    /// <param name="pos">The camera position to use.</param>
    /// <param name="clipPlaneMargin">Extra margin, as a fraction of the plane's size.</param>
    public static ClipPlanePoints NearClipPlanePoints(Camera camera, Vector3 pos, float clipPlaneMargin)
    {
        float height = camera.nearClip * MathF.Tan(camera.fieldOfView * 0.5f * 0.017453292f), width = height * camera.aspect;
        Vector3 up = camera.transform.up * (height * (1 + clipPlaneMargin)), right = camera.transform.right * (width * (1 + clipPlaneMargin));
        Vector3 middle = pos + camera.transform.forward * camera.nearClip;
        return new() { UpperLeft = middle - right + up, UpperRight = middle + right + up, LowerLeft = middle - right - up, LowerRight = middle + right - up };
    }

    /// <summary>Casts a ray from a point to each corner of a clip plane and returns the first hit.</summary>
    public static bool CullingRayCast(Vector3 from, ClipPlanePoints to, out RaycastHit hitInfo, float distance, int cullingLayer, Color color)
    {
        return Cast(to.LowerLeft, out hitInfo) || Cast(to.LowerRight, out hitInfo) || Cast(to.UpperLeft, out hitInfo) || Cast(to.UpperRight, out hitInfo);
        bool Cast(Vector3 corner, out RaycastHit hit) => Physics.Raycast(from, corner - from, distance, out hit, cullingLayer, TriggerQuery.Ignore);
    }
}
