using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Showroom;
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
        Catalogue.Register();
        ShowroomScenes.Register();
        Scenes.Load(FiringBench.Scene);
        game.Advance(24); // twice through all targets: every pooled decal and casing is in use by then
        int objects = Count();
        string[] marked = [.. SceneObject.FindAll<DecalObject>().Select(mark => mark.transform.parent!.name).Distinct()];
        game.Advance(12);
        Log.Written -= Note;
        Assert.Empty(errors);
        Assert.Contains(marked, name => name.StartsWith(TargetKit.Body));
        Assert.Contains("Crate", marked);
        Assert.Contains("Far Wall", marked);
        Assert.InRange(Count(), 0, objects * 1.1f); // allows a few more decals on surfaces that were hit less before

        void Note(LogLevel level, string text) { if (level == LogLevel.Error) errors.Add(text); }
        static int Count() => World.RootObjects.Sum(top => top.GetComponentsInChildren<Transform>(includeInactive: true).Count);
    }
}
