using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An account that is known on this device.</summary>
public sealed class AccountInfoData
{
    public string? Username { get; set; }
    public string? Created { get; set; }
}

/// <summary>One sign-in method on the account page: current, known on this device, or unavailable.</summary>
public sealed class AccountRow : Component
{
    public Button button = null!;
    public ButtonSkin idle = null!, chosen = null!;
    public Text stateText = null!, nameText = null!;

    public void Show(string state, AccountInfoData? account, bool current, bool offered)
    {
        stateText.text = state;
        nameText.SetActive(account is not null);
        nameText.text = account is null ? "" : $"{account.Username}   {account.Created}";
        button.interactable = offered;
        button.skin = current ? chosen : idle;
        button.plate!.wedge = current ? Style.Signal : Color.clear;
    }
}
