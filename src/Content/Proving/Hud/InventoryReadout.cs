/*
 * Draws the weapon list in the bottom right corner: a tile for the item in hand, and above it a
 * row for each other item. Build makes one Line per inventory input and keeps it for good, so
 * later updates move, fill, show or hide the rows without making new ones. The owner calls Show
 * when the item in hand changes, which refreshes the tile and then the rows through ListOthers.
 * LateUpdate catches changes that come without such a call by comparing the rows with the
 * inventory.
 */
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
    public const float Width = 270;
    private const float Row = 46, Gap = 6, Tile = 148;
    /// <summary>
    /// Build cuts this prefix off each input's name to get the action name for ShowBinding, so the
    /// inputs must start with it.
    /// </summary>
    private const string Slot = "Player/";

    private sealed record Line(string Input, Plate Plate, Text Name)
    {
        /// <summary>
        /// What the row showed when ListOthers last ran, or null for a hidden row. LateUpdate
        /// compares it with the inventory's present state.
        /// </summary>
        public InventoryItem? Item { get; set; }
    }

    private GroupInventorySystem inventory = null!;
    private Line[] lines = [];
    private Plate tile = null!;
    private WeaponImageReceiver thumbnail = null!;
    private WeaponNameReceiver title = null!;
    private WeaponTypeReceiver kind = null!;
    private CollectionTransition reveal = null!;
    private UIShaderTransitionHandler outline = null!;
    private EquippableObjectIdentifier? held;

    public static InventoryReadout Build(Transform canvas, GroupInventorySystem inventory)
    {
        var readout = Widgets.Group(canvas, "Belt").At(Corner.BottomRight, Style.MarginSide, Style.MarginBottom, Width, 500)
            .sceneObject.AddComponent<InventoryReadout>();
        readout.inventory = inventory;
        readout.tile = HudWidgets.Backing(readout.transform, "In Hand", Style.CardCut).At(Corner.BottomRight, 0, 0, Width, Tile);
        readout.thumbnail = Widgets.Add<Image>(readout.tile.transform, "Picture").Filling(16, 44, 16, 12).sceneObject.AddComponent<WeaponImageReceiver>();
        Image seen = readout.thumbnail.GetComponent<Image>()!;
        (seen.raycastTarget, seen.preserveAspect) = (false, true);
        readout.title = Widgets.Label(readout.tile.transform, "Name", "", Style.Value with { size = 26, minScale = 0.6f }, Style.Text1)
            .At(Corner.TopLeft, 16, 8, 140, 34).sceneObject.AddComponent<WeaponNameReceiver>();
        readout.kind = Widgets.Label(readout.tile.transform, "Kind", "", Style.Hint with { align = TextAlign.Right }, Style.Text2)
            .At(Corner.TopRight, 16, 8, 130, 34)
            .sceneObject.AddComponent<WeaponTypeReceiver>();
        // The silhouette appears first, then the full thumbnail and the name.
        readout.reveal = readout.tile.sceneObject.AddComponent<CollectionTransition>();
        (readout.reveal.duration, readout.reveal.elements) = (0.45f, [new(readout.title.GetComponent<Text>()!), new(readout.kind.GetComponent<Text>()!)]);
        readout.outline = seen.sceneObject.AddComponent<UIShaderTransitionHandler>();
        readout.outline.property = GraphicMaterial.Detail;
        readout.lines = [.. inventory.Inputs.Select(input =>
        {
            Plate plate = HudWidgets.Backing(readout.transform, input, Style.ChipCut);
            Text key = Widgets.Label(plate.transform, "Key", "", Style.Hint with { weight = FontWeight.SemiBold, align = TextAlign.Center, minScale = 0.6f },
                Style.Signal).At(Corner.Left, 6, 0, 40, Row);
            HudWidgets.ShowBinding(key, input[Slot.Length..]);
            return new Line(input, plate, Widgets.Label(plate.transform, "Name", "", Style.Label, Style.Text1).Filling(54, 0, 12, 0));
        })];
        readout.Show(null);
        return readout;
    }

    /// <param name="held">The item that is equipped or being drawn.</param>
    public void Show(EquippableObjectIdentifier? held)
    {
        this.held = held;
        (thumbnail.source, title.source, kind.source) = (held, held, held);
        tile.sceneObject.SetActive(held is not null);
        if (held is not null)
        {
            thumbnail.GetComponent<Image>()!.sprite = held.item.itemImage; // its receiver is a frame late, and without a sprite it is a white box
            // The fade starts from nothing, so a quick change of weapon restarts the reveal
            // instead of continuing from the last one.
            foreach (GraphicElement element in reveal.elements) element.source.alpha = 0;
            outline.GetMaterial().SetFloat(GraphicMaterial.Detail, 0);
            reveal.FadeIn();
        }
        // Runs even with empty hands, since the item just put away has to return to the rows and
        // the tile's space is free.
        ListOthers();
    }

    /// <summary>A holstered weapon can be dropped, too.</summary>
    protected override void LateUpdate()
    {
        // While the inventory is busy the rows stay as they are; a difference is found in the
        // first frame after that.
        if (inventory.IsBusy) return;
        foreach (Line line in lines)
        {
            if (OtherIn(line) == line.Item) continue;
            ListOthers();
            return;
        }
    }

    private void ListOthers()
    {
        // With an item in hand the first row starts 148 + 6 = 154 above the group's bottom edge,
        // and the next at 154 + 52 = 206.
        float up = held is null ? 0 : Tile + Gap;
        // Goes from the last input up, so that the rows close ranks over hidden ones and the last
        // input's row is lowest.
        foreach (Line line in lines.Reverse())
        {
            line.Item = OtherIn(line);
            line.Plate.sceneObject.SetActive(line.Item is not null);
            if (line.Item is null) continue;
            line.Name.text = line.Item.itemName;
            line.Plate.At(Corner.BottomRight, 0, up, Width, Row);
            up += Row + Gap;
        }
    }

    /// <summary>
    /// Null for an empty slot and for the item in hand, which the tile already shows. With nothing
    /// held, held?.item is null and no item is left out.
    /// </summary>
    private InventoryItem? OtherIn(Line line) => inventory.TryGetItem(line.Input, out InventoryItem? item) && item != held?.item ? item : null;
}
