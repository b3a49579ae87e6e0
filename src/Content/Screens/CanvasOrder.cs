namespace Tolerance.Content.Screens;

/// <summary>Sorting orders of the canvases; higher is in front.</summary>
internal static class CanvasOrder
{
    public const int Menu = 0, PageUnderBalances = 2, Balances = 3, Page = 5, Login = 20, Loading = 40, Waiting = 45, Popup = 50, Universal = 70, Toast = 80;
}
