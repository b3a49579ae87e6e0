using Tolerance.Engine;

namespace Tolerance.Content.Rooms;

/// <summary>The addresses of all rooms.</summary>
public static class RoomContent
{
    public static void Register() => Assets.RegisterTemplate(MenuRoom.Address, MenuRoom.Build);
}
