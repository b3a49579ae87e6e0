using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed class NewsData
{
    public NEWS_ID newsID;
    public SceneObject newsItemPrefab = null!;
}

/// <summary>A news panel, optionally with a button to a sale.</summary>
public sealed class NewsItem : Component
{
    public Image newsImage = null!;
    public Button closeNewsItemButton = null!;
    public Button? goToSaleButton;

    /// <param name="goToSaleAction">If null, the sale button only closes the panel.</param>
    public void Setup(Action closeNewsAction, Action? goToSaleAction = null)
    {
        Bind(closeNewsItemButton, closeNewsAction);
        if (goToSaleButton is not null) Bind(goToSaleButton, goToSaleAction ?? closeNewsAction);

        static void Bind(Button button, Action action)
        {
            button.onClick.RemoveAllListeners();
            button.OnClick(AudioManager.instance.PlayButton1SFX, action);
        }
    }
}
