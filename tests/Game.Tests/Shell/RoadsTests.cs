/*
 * Records what Roads tells three areas as the player moves, and compares the record with the order
 * expected. The constructor furnishes each area with callbacks that write to one shared list, and
 * registers empty rooms in place of the real scenes. The tests then start roads with Go, Visit or
 * Return and wait for their results through Travel.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Shell;

/// <summary>Which areas are shown, hidden and ended as the player navigates.</summary>
public sealed class RoadsTests : MenuGame
{
    private readonly List<string> told = [];

    public RoadsTests()
    {
        foreach (Area area in (Area[])[Area.GunSelection, Area.GunBuilding, Area.GunRacks])
            Roads.instance.Furnish(area, shown => told.Add($"{(shown ? "+" : "-")}{area}"), () => told.Add($"end {area}"));
        foreach (Place place in (Place[])[Place.Workshop, Place.RackRoom]) Scenes.Register(place.SceneName(), () => new SceneObject("Room"));
    }

    /// <summary>
    /// True means that the player arrived; false means that the road was given up and the current
    /// area stayed.
    /// </summary>
    private bool Travel(Task<bool> road) => online.Get(road);

    [Fact]
    public void A_visit_keeps_what_was_left_and_a_road_for_good_ends_it()
    {
        Roads roads = Roads.instance;
        Travel(roads.Go(Area.GunSelection));
        Travel(roads.Go(Area.GunBuilding));
        Assert.False(UIManager.instance.cashGoldCanvas.enabled);
        Travel(roads.Visit(Area.GunRacks));
        Assert.True(UIManager.instance.cashGoldCanvas.enabled);
        Travel(roads.Return());
        Travel(roads.Visit(Area.GunRacks));
        Travel(roads.Go(Area.Menu));
        // Go ends the area it leaves, while Visit only hides it: GunBuilding gets its end when the
        // final Go leads to the menu, together with the racks.
        Assert.Equal(
        [
            "+GunSelection", "-GunSelection", "end GunSelection",
            "+GunBuilding", "-GunBuilding", "+GunRacks", "-GunRacks", "end GunRacks",
            "+GunBuilding", "-GunBuilding", "+GunRacks", "-GunRacks", "end GunBuilding", "end GunRacks",
        ], told);
        Assert.True(MainMenuManager.instance.mainMenuCanvas.enabled);
        Assert.Equal("Game", Scenes.Current);
    }

    [Fact]
    public void A_road_that_fails_or_comes_second_leaves_the_player_where_he_is()
    {
        Scenes.Register(Place.Workshop.SceneName(), () => throw new InvalidOperationException("damaged"));
        Assert.False(Travel(Roads.instance.Go(Area.GunBuilding)));
        Assert.Equal((Area.Menu, true), (Roads.instance.Current, MainMenuManager.instance.mainMenuCanvas.enabled));
        // The second road is asked for while the first is still under way, so it is refused and
        // the first goes on.
        Task<bool> first = Roads.instance.Go(Area.GunRacks), second = Roads.instance.Go(Area.GunSelection);
        Assert.False(Travel(second));
        Assert.True(Travel(first));
        Assert.Equal(Area.GunRacks, Roads.instance.Current);
    }

    [Fact]
    public void Who_signs_out_on_the_way_arrives_nowhere()
    {
        Task<bool> road = Roads.instance.Go(Area.GunBuilding);
        online.Online.LogOut(null, fromSettings: false).Forget();
        Assert.False(Travel(road));
        online.Game.Advance(2);
        Assert.Equal((Area.Menu, false), (Roads.instance.Current, MainMenuManager.instance.mainMenuCanvas.enabled));
        Assert.DoesNotContain("+GunBuilding", told);
    }
}
