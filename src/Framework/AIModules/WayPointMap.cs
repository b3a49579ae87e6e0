/*
 * Holds an ordered list of waypoints for other code to walk through by index; it keeps no current
 * position itself. An index outside the list throws.
 */
namespace VantorFPSRuntime.AIModules;

/// <summary>The waypoints of a patrol route.</summary>
public class WayPointMap : Component
{
    public List<Transform> wayPoints = [];

    public void Add(Transform wayPoint) => wayPoints.Add(wayPoint);
    public bool Remove(Transform wayPoint) => wayPoints.Remove(wayPoint);
    /// <summary>
    /// Later waypoints move down by one, so indices stored elsewhere shift.
    /// </summary>
    public void Remove(int index) => wayPoints.RemoveAt(index);
    public Vector3 GetPointPosition(int index) => wayPoints[index].position;
    /// <summary>
    /// Hands out the live list, so changes to it change the route.
    /// </summary>
    public List<Transform> GetPoints() => wayPoints;
    public void SetPoints(List<Transform> value) => wayPoints = value;
    public Transform GetPoint(int index) => wayPoints[index];
    public void SetPoint(int index, Transform wayPoint) => wayPoints[index] = wayPoint;
    public int GetPointCount() => wayPoints.Count;
}
