using System.Numerics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// The solver's unit is a fifth of a metre. It allows a resting penetration of 0.01 units, and a centimetre would swallow small objects; much finer units make
/// tall stacks sway. Positions, sizes and velocities are converted at the boundary; rotations are not affected.
/// </summary>
internal static class SolverUnits
{
    public const float PerMetre = 5;

    public static JVector ToSolver(this Vector3 metres) => metres * PerMetre;
    public static Vector3 ToMetres(this JVector units) => (Vector3)units * (1 / PerMetre);
}
