/*
 * Collects news templates, turns the ones due into hidden panels under newsPanel, and shows them
 * one at a time. Initialize loads the weekly sales, empties the queue and refills it; nothing
 * appears until ShowNews is called. The queue holds one action per waiting panel, and closing a
 * panel runs the next action or, at the end, hides the canvas. Which news was seen is kept in
 * Preferences under the news ID.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Shows news one after another over the menu.</summary>
public sealed class NewsManager : Singleton<NewsManager>
{
    public Canvas newsCanvas = null!;
    public SceneObject newsBG = null!;
    public RectTransform newsPanel = null!;
    public List<NewsData> activeNews = [];
    /// <summary>Names of weekly sales, whose panels are loaded by address.</summary>
    public string[] activeNewsName = [];
    private readonly Queue<Action> newsQueue = new();

    public async Task Initialize()
    {
        Log.Info("[NewsManager] Initializing");
        UIManager.instance.IndividualCanvasAspectHandling(newsCanvas);
        await LoadNewsAsyncAndPopulateList(activeNewsName);
        Clear(); // an earlier login may have left some unread
        if (!GameManager.instance.tutorialActive) EnqueueNews(false);
    }

    public Task LoadNewsAsyncAndPopulateList(string[] names)
    {
        foreach (string name in names)
        {
            string address = $"News Item Weekly Sale {name} Prefab";
            // Tests the name, because the address has fixed words around it and is never empty.
            if (name.Length == 0) { Log.Error("Asset address is invalid"); continue; }
            SceneObject template;
            try { template = Assets.Load<SceneObject>(address); }
            catch (KeyNotFoundException e) { Log.Error($"Failed to load asset '{address}': {e.Message}"); continue; }
            // All sales share one news ID, so a repeated login recognises duplicates by their
            // template.
            if (template.GetComponent<NewsItem>() is null) Log.Error($"Asset '{address}' holds no news panel");
            else if (activeNews.Exists(news => news.newsItemPrefab == template))
                Log.Info($"Asset '{address}' already exists in activeNews, skipping duplicate.");
            else
            {
                activeNews.Add(new() { newsID = NEWS_ID.SALEITEMS, newsItemPrefab = template });
                Log.Info($"Asset '{address}' loaded successfully and added to activeNews.");
            }
        }
        return Task.CompletedTask;
    }

    /// <summary>Queues the news, or opens the calendar if there are none.</summary>
    /// <param name="skipKey">Whether to include news that the player has already seen.</param>
    public void EnqueueNews(bool skipKey)
    {
        foreach (NewsData news in activeNews)
            if ((skipKey || !Preferences.HasKey(news.newsID.ToString())) && (news.newsID != NEWS_ID.SALEITEMS || IsOnSale(news.newsItemPrefab.name)))
                InstantiateNews(news, true);
        Log.Info($"News Count during enqueue: {newsQueue.Count}");
        // With news waiting, the calendar comes only after the last panel is closed, through
        // showDaily.
        if (newsQueue.Count == 0 && DailyRewardManager.instance.hasDailies) DailyRewardManager.instance.ShowDailies();
    }

    /// <summary>
    /// A sale counts only if both flags parse as bools, bought false and available true, and the
    /// same gun is named twice: lowercase in the stored item, uppercase in the template's name. An
    /// item containing "m4" thus needs a template containing "M4".
    /// </summary>
    private static bool IsOnSale(string template)
    {
        string item = Preferences.GetString(OnlineKeys.SaleItem);
        return Says(RecordKeys.SaleBought, false) && Says(OnlineKeys.SaleAvailable, true)
            && Array.Exists(["m4", "m2010", "mpx"], gun => item.Contains(gun) && template.Contains(gun.ToUpperInvariant()));

        static bool Says(string key, bool value) => bool.TryParse(Preferences.GetString(key), out bool said) && said == value;
    }

    /// <summary>
    /// Creates the panel at once but leaves it hidden; the queued action reveals it later.
    /// </summary>
    public void InstantiateNews(NewsData entry, bool showDaily)
    {
        SceneObject panel = SceneObject.Instantiate(entry.newsItemPrefab, newsPanel);
        panel.SetActive(false);
        // Dequeue removes the head, whichever action runs, so callers must run only the action
        // they got by peeking.
        newsQueue.Enqueue(() => { panel.SetActive(true); newsQueue.Dequeue(); });
        panel.GetComponent<NewsItem>()!.Setup(() =>
        {
            MarkSeenAndHide();
            // The canvas stays on between panels; the next action takes itself off the queue.
            if (newsQueue.TryPeek(out Action? next)) { next(); return; }
            HideNews();
            if (showDaily) DailyRewardManager.instance.ShowDailies();
        }, () =>
        {
            MarkSeenAndHide();
            HideNews();
            // Panels still queued stay there, and a later ShowNews goes on with them.
            MainMenuManager.instance.OpenShop(ShopTab.Featured);
        });
        Log.Info($"News Count: {newsQueue.Count}");

        void MarkSeenAndHide()
        {
            // EnqueueNews asks only whether the key exists, so the stored value doesn't matter.
            Preferences.SetString(entry.newsID.ToString(), "");
            panel.SetActive(false);
        }
    }

    public void ShowNews()
    {
        // An enabled canvas means that a panel is open; going on would reveal the next one as
        // well.
        if (GameManager.instance.tutorialActive || newsCanvas.enabled || newsQueue.Count == 0) return;
        Toggle(true);
        newsQueue.Peek()();
    }
    public void HideNews() => Toggle(false);
    private void Toggle(bool shown)
    {
        newsCanvas.enabled = shown;
        newsBG.SetActive(shown);
        newsPanel.SetActive(shown);
    }

    /// <summary>
    /// Queued actions hold on to their panels, so both must go together. The children are copied
    /// first, so that destroying them can't disturb the loop.
    /// </summary>
    private void Clear()
    {
        newsQueue.Clear();
        foreach (Transform panel in newsPanel.Children.ToArray()) SceneObject.Destroy(panel.sceneObject);
    }

    /// <summary>Shows all news again, seen or not, but no sales.</summary>
    public void OnOpenNewsButton()
    {
        if (activeNews.Count == 0) return;
        Clear();
        foreach (NewsData news in activeNews)
        {
            if (news.newsID == NEWS_ID.SALEITEMS) continue;
            InstantiateNews(news, false);
            Log.Info($"news item {news.newsItemPrefab.name} is instantiated");
        }
        ShowNews();
    }
}
