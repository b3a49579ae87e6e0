namespace Tolerance.Game;

/// <summary>
/// A pool of tiles for a page: reuses existing ones, instantiates missing ones and hides the rest. Synchronous, so that two quick clicks can't mix their lists.
/// </summary>
public sealed class TileList<T>(string address, Transform holder) where T : Component
{
    private readonly List<T> tiles = [];

    /// <summary>The active tiles, in order.</summary>
    public IEnumerable<T> Shown => tiles.Where(static tile => tile.sceneObject.activeSelf);

    public void Show<TItem>(IReadOnlyCollection<TItem> items, Action<T, TItem> fill)
    {
        int index = 0;
        foreach (TItem item in items)
        {
            if (index == tiles.Count) tiles.Add(Assets.Instantiate(address, holder).GetComponent<T>()!);
            fill(tiles[index], item);
            tiles[index++].SetActive(true);
        }
        for (; index < tiles.Count; index++) tiles[index].SetActive(false);
    }
}
