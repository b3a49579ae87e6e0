using System.Numerics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// The solver reckons in fifths of a metre. It lets things rest a hundredth of its unit deep in each other, which for a cartridge case on the
/// floor must not be a centimetre; much finer units would make high stacks sway. Places, sizes and speeds are converted where they go to the
/// solver and come from it; turns need nothing.
/// </summary>
internal static class Units
{
    public const float PerMetre = 5;

    public static JVector ToSolver(this Vector3 metres) => metres * PerMetre;
    public static Vector3 ToMetres(this JVector units) => (Vector3)units * (1 / PerMetre);
}
