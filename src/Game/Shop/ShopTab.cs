namespace Tolerance.Game;

/// <summary>The shop's tabs. The workshop's mini shop has only gold and cash.</summary>
public enum ShopTab { First = -1, Featured, Crates, Finishes, SupplyDrop, Gold, Cash, Tickets, Medals }
