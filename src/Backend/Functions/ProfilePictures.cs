using Tolerance.Backend.Data;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Avatars and frames open with the player's level.</summary>
internal static class ProfilePictures
{
    public static void Open(Player player, GameTables tables, int playerLevel)
    {
        foreach ((AvatarEntry avatar, int i) in tables.Profile.Avatars.Select((avatar, i) => (avatar, i)))
            Open(player, CatalogNames.Avatars, $"Avatar_{i}", avatar.StarAmount <= playerLevel);
        foreach (FrameEntry frame in tables.Profile.Frames)
            Open(player, CatalogNames.Frames, frame.FrameID.ToString(), frame.StarAmount <= playerLevel);
    }

    private static void Open(Player player, string catalog, string id, bool reached)
    {
        if (reached && !player.Items.Owns(catalog, id)) player.Items.Grant(player.Transaction.Title.FindItem(catalog, id)!);
    }
}
