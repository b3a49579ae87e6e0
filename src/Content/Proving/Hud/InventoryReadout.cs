using Tolerance.Content.Screens.Range;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;
using VantorFPSRuntime.UIModules.UIElements.Animation;
using VantorFPSRuntime.UIModules.UIElements.HUD;

namespace Tolerance.Content.Proving;

/// <summary>Lists the player's weapons with their keys, and shows a thumbnail of the equipped one.</summary>
internal sealed class InventoryReadout : Component
{
    private const float Width = 270, Row = 46, Gap = 6, Tile = 148;
    private const string Slot = "Player/";

    private sealed record Line(string Input, Plate Plate, Text Name);

    private GroupInventorySystem hands = null!;
    private Line[] lines = [];
    private Plate tile = null!;
    private WeaponImageReceiver picture = null!;
    private WeaponNameReceiver title = null!;
    private WeaponTypeReceiver kind = null!;
    private CollectionTransition arrival = null!;
    private UIShaderTransitionHandler outline = null!;

    public static InventoryReadout Build(Transform canvas, GroupInventorySystem hands)
    {
        var belt = Widgets.Group(canvas, "Belt").At(Corner.BottomRight, Style.MarginSide, Style.MarginBottom, Width, 500)
            .sceneObject.AddComponent<InventoryReadout>();
        belt.hands = hands;
        belt.tile = Ground(belt.transform, "In Hand", Tile).At(Corner.BottomRight, 0, 0, Width, Tile);
        belt.picture = Widgets.Add<Image>(belt.tile.transform, "Picture").Filling(16, 44, 16, 12).sceneObject.AddComponent<WeaponImageReceiver>();
        Image seen = belt.picture.GetComponent<Image>()!;
        (seen.raycastTarget, seen.preserveAspect) = (false, true);
        belt.title = Widgets.Label(belt.tile.transform, "Name", "", Style.Value with { size = 26, smallest = 0.6f }, Style.Text1)
            .At(Corner.TopLeft, 16, 8, 140, 34).sceneObject.AddComponent<WeaponNameReceiver>();
        belt.kind = Widgets.Label(belt.tile.transform, "Kind", "", Style.Hint with { align = TextAlign.Right }, Style.Text2).At(Corner.TopRight, 16, 8, 130, 34)
            .sceneObject.AddComponent<WeaponTypeReceiver>();
        // The silhouette appears first, then the full thumbnail and the name.
        belt.arrival = belt.tile.sceneObject.AddComponent<CollectionTransition>();
        (belt.arrival.duration, belt.arrival.elements) = (0.45f, [new(belt.title.GetComponent<Text>()!), new(belt.kind.GetComponent<Text>()!)]);
        belt.outline = seen.sceneObject.AddComponent<UIShaderTransitionHandler>();
        belt.outline.property = GraphicMaterial.Detail;
        belt.lines = [.. hands.Inputs.Select(input =>
        {
            Plate plate = Ground(belt.transform, input, Row);
            Text key = Widgets.Label(plate.transform, "Key", "", Style.Hint with { weight = FontWeight.SemiBold, align = TextAlign.Center, smallest = 0.6f },
                Style.Signal).At(Corner.Left, 6, 0, 40, Row);
            HudParts.Follow(key, input[Slot.Length..]);
            return new Line(input, plate, Widgets.Label(plate.transform, "Name", "", Style.Label, Style.Text1).Filling(54, 0, 12, 0));
        })];
        belt.Show(null);
        return belt;
    }

    private static Plate Ground(Transform parent, string name, float height)
    {
        Plate plate = Widgets.Add<Plate>(parent, name);
        (plate.raycastTarget, plate.color, plate.edge, plate.cut) =
            (false, Style.Ink9.WithAlpha(0.62f), Style.LineStrong, height > Row ? Style.CardCut : Style.ChipCut);
        return plate;
    }

    /// <param name="held">The item that is equipped or being drawn.</param>
    public void Show(EquippableObjectIdentifier? held)
    {
        (picture.source, title.source, kind.source) = (held, held, held);
        tile.sceneObject.SetActive(held is not null);
        if (held is not null)
        {
            foreach (GraphicElement element in arrival.elements) element.source.alpha = 0;
            outline.GetMaterial().SetFloat(GraphicMaterial.Detail, 0);
            arrival.FadeIn();
        }
        float up = held is null ? 0 : Tile + Gap;
        foreach (Line line in lines.Reverse())
        {
            bool waits = hands.TryGetItem(line.Input, out InventoryItem? item) && item is not null && item != held?.item;
            line.Plate.sceneObject.SetActive(waits);
            if (!waits) continue;
            line.Name.text = item!.itemName;
            line.Plate.At(Corner.BottomRight, 0, up, Width, Row);
            up += Row + Gap;
        }
    }
}
