namespace Tolerance.Game;

/// <summary>The shop's pages. The small shop inside the workshop has gold and cash.</summary>
public enum ShopTab { First = -1, Featured, Crates, Finishes, SupplyDrop, Gold, Cash, Tickets, Medals }
