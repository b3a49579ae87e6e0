namespace Tolerance.Content.Screens;

/// <summary>Sorting orders of the canvases; higher is in front.</summary>
internal static class CanvasOrder
{
    public const int Menu = 0, PageUnderBalances = 2, Balances = 3, Page = 5, Login = 20, Loading = 40, Popup = 50, Universal = 70, Toast = 80;
    /// <summary>The spinner covers all that can send a request: pages, their dialogs and rewards. The shared popup stays usable above it.</summary>
    public const int Waiting = 60, SharedPopup = 62;
}
