using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Characters;

/// <summary>Bakes procedural animation into a clip that the <see cref="Animator"/> can play, layer and cross-fade.</summary>
public static class ClipBaker
{
    private const float SampleRate = 30;

    /// <param name="pose">Poses the character at a time from 0 to the clip's length.</param>
    /// <param name="mask">The bone mask; null for all bones.</param>
    public static AnimationClip Bake(string name, float length, bool loop, Action<Person, float> pose, Func<Bone, bool>? mask = null)
    {
        var person = Person.MakeBones(new SceneObject("Model"));
        var count = Math.Max(2, (int)MathF.Ceiling(length * SampleRate) + 1);
        var rotations = new (float, Vector3)[Skeleton.Count][];
        var hips = new (float, Vector3)[count];
        for (var i = 0; i < rotations.Length; i++) rotations[i] = new (float, Vector3)[count];
        // From the end, so that a limb that went through the vertical doesn't end a whole turn off, and spin as the clip fades into the next.
        for (var k = count - 1; k >= 0; k--)
        {
            var time = length * k / (count - 1);
            pose(person, time);
            for (var i = 0; i < rotations.Length; i++)
            {
                // Each key is the shortest turn from its neighbour.
                Vector3 degrees = Angles.FromRotation(person.bones[i].localRotation), next = k == count - 1 ? Vector3.Zero : rotations[i][k + 1].Item2,
                    turn = Turn(next, degrees), other = Turn(next, new(180 - degrees.X, degrees.Y + 180, degrees.Z + 180)); // the same rotation
                rotations[i][k] = (time, next + (other.LengthSquared() < turn.LengthSquared() ? other : turn));
            }
            hips[k] = (time, person[Bone.Hips].localPosition - Skeleton.PositionOf(Bone.Hips));
        }
        SceneObject.Destroy(person.sceneObject);
        var clip = new AnimationClip(name, length, loop);
        if (mask == null) clip.MoveLinear(nameof(Bone.Hips), hips);
        for (var i = 0; i < rotations.Length; i++) if (mask?.Invoke((Bone)i) != false) clip.RotateLinear(((Bone)i).ToString(), rotations[i]);
        return clip;

        static Vector3 Turn(Vector3 from, Vector3 to) => new(Angles.Delta(from.X, to.X), Angles.Delta(from.Y, to.Y), Angles.Delta(from.Z, to.Z));
    }

    /// <summary>Bakes a walk or run cycle, with optional footstep events.</summary>
    /// <param name="change">Modifies each pose, for example into a crouch.</param>
    public static AnimationClip Walk(string name, Vector2 velocity, Func<BodyPose, BodyPose>? change = null)
    {
        float cadence = Gait.Cadence(velocity), length = 1 / cadence;
        AnimationClip clip = Bake(name, length, true,
            (person, time) => BodyIK.Pose(person, change is null ? Gait.At(velocity, time * cadence % 1) : change(Gait.At(velocity, time * cadence % 1))));
        foreach (float heel in (ReadOnlySpan<float>)[0, 0.5f])
            clip.Call(heel * length, static (FootstepSoundSystem steps) => steps.PlayFootstepSound(), required: false);
        return clip.WithRootVelocity(new(velocity.X, 0, velocity.Y));
    }

    public static AnimationClip Keyed(string name, PoseAnimation move) => Bake(name, move.Length, false, (person, time) => BodyIK.Pose(person, move.At(time)));
}
