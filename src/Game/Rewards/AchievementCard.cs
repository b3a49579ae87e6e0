using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An achievement with its three tiers. The page fills it.</summary>
public sealed class AchievementCard : Component
{
    public AchievementEmblem achievementCardIcon = null!;
    /// <summary>A highlight, shown while a reward can be claimed.</summary>
    public Image achievementCardBG = null!;
    public SceneObject achievementCardHighlight = null!, achievementCardNoti = null!, achievementCardLocked = null!;
    public Text achievementCardTitle = null!;
    public Image[] achievementCardProgress = [];
    public Button achievementCardButton = null!;
    [NotCloned] public AchievementProgress achievementProgress = null!;
}
