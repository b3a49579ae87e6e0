using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Events;

/// <summary>The pages of weekly events and duels, and what they share.</summary>
internal static class EventContent
{
    public static void Register()
    {
        Assets.RegisterTemplate(nameof(WeeklyEventManager), WeeklyScreen.Build);
        Assets.RegisterTemplate(nameof(PVPEventManager), DuelPage.Build);
        Assets.RegisterTemplate(BoardLines.Address, () => BoardRow.Make(null).sceneObject);
    }

    /// <summary>The middle of a picture, in the proportions of its place.</summary>
    public static Sprite Picture(string name, float aspect)
    {
        using Stream stream = typeof(EventContent).Assembly.GetManifestResourceStream($"Pictures/{name}.png") ?? throw new FileNotFoundException($"There is no picture {name}");
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        PixelTexture picture = PixelTexture.Read(file);
        float height = picture.width / aspect / picture.height;
        return new Sprite(picture) { uvMin = new(0, 0.5f - height / 2), uvMax = new(1, 0.5f + height / 2) };
    }
}
