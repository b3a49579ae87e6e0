using Tolerance.Content.Showroom;
using Tolerance.Engine;
using VantorFPSRuntime;

namespace Tolerance.Content.Tests.Showroom;

public class FiringBenchTests
{
    [Fact]
    public void The_rifle_marks_plates_crates_and_wall_and_reuses_everything()
    {
        using var game = new HeadlessGame();
        var errors = new List<string>();
        Log.Written += Note;
        FiringBench.Register();
        Scenes.Load(FiringBench.Scene);
        game.Advance(35); // all marks and cases are in use by then
        int objects = Count();
        string[] marked = [.. SceneObject.FindAll<DecalObject>().Select(mark => mark.transform.parent!.name).Distinct()];
        game.Advance(60);
        Log.Written -= Note;
        Assert.Empty(errors);
        Assert.Contains(marked, name => name.StartsWith("Plate"));
        Assert.Contains("Crate", marked);
        Assert.Contains("Far Wall", marked);
        Assert.InRange(Count(), objects - 20, objects + 20);

        void Note(LogLevel level, string text) { if (level == LogLevel.Error) errors.Add(text); }
        static int Count() => World.Top.Sum(top => top.GetComponentsInChildren<Transform>(includeInactive: true).Count);
    }
}
