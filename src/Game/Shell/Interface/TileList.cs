namespace Tolerance.Game;

/// <summary>
/// The tiles of a page. Each listing uses those that are there, makes what is missing from the template and hides the rest; it is done at
/// once, so that two quick taps never mix their lists.
/// </summary>
public sealed class TileList<T>(string address, Transform holder) where T : Component
{
    private readonly List<T> tiles = [];

    /// <summary>Those that show something now, in order.</summary>
    public IEnumerable<T> Shown => tiles.Where(static tile => tile.sceneObject.activeSelf);

    public void Show<TItem>(IReadOnlyCollection<TItem> items, Action<T, TItem> fill)
    {
        int place = 0;
        foreach (TItem item in items)
        {
            if (place == tiles.Count) tiles.Add(Assets.Instantiate(address, holder).GetComponent<T>()!);
            fill(tiles[place], item);
            tiles[place++].SetActive(true);
        }
        for (; place < tiles.Count; place++) tiles[place].SetActive(false);
    }
}
