using Tolerance.Engine;

namespace Tolerance.Content.Rooms;

/// <summary>The addresses of all rooms.</summary>
public static class RoomContent
{
    public static void Register()
    {
        Assets.RegisterTemplate(MenuRoom.Address, MenuRoom.Build);
        Assets.RegisterTemplate(Backdrops.Workshop, Backdrops.BuildWorkshop);
        Assets.RegisterTemplate(Backdrops.Shop, Backdrops.BuildShop);
        Assets.RegisterTemplate(RackRoom.Basement, () => RackRoom.Build(continental: false));
        Assets.RegisterTemplate(RackRoom.Continental, () => RackRoom.Build(continental: true));
        Assets.RegisterTemplate(RangeHall.Address, RangeHall.Build);
    }
}
