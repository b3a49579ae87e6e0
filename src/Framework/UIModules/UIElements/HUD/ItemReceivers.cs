/*
 * Copies the name, type or image of an identifier's item to a text or image element, again in each
 * LateUpdate while the source is alive, so a changed item shows without an event.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.UIModules.UIElements.HUD;

public sealed class WeaponNameReceiver : Receiver<EquippableObjectIdentifier, Text>
{
    protected override void Show(EquippableObjectIdentifier from) => element.text = from.item.itemName;
}
public sealed class WeaponTypeReceiver : Receiver<EquippableObjectIdentifier, Text>
{
    protected override void Show(EquippableObjectIdentifier from) => element.text = from.item.itemType;
}
public sealed class WeaponImageReceiver : Receiver<EquippableObjectIdentifier, Image>
{
    protected override void Show(EquippableObjectIdentifier from) => element.sprite = from.item.itemImage;
}
