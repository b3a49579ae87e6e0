/*
 * Checks how Screen combines a window mode with a requested resolution: full screen and maximized
 * keep the size for the return to a window, while exclusive full screen takes it at once.
 */
namespace Tolerance.Engine.Tests.UI;

public class ScreenTests
{
    [Theory, InlineData(WindowMode.FullScreen), InlineData(WindowMode.Maximized)]
    public void A_size_chosen_in_another_mode_is_applied_on_the_return_to_a_window(WindowMode mode)
    {
        using var game = new HeadlessGame();
        Screen.mode = mode;
        Screen.SetResolution(1600, 900);
        // The request must be held back here, neither applied to the current size nor lost.
        Assert.Equal((1280, 720), (Screen.width, Screen.height));
        Screen.mode = WindowMode.Windowed;
        Assert.Equal((1600, 900), (Screen.width, Screen.height));
    }

    [Fact]
    public void Exclusive_full_screen_takes_a_resolution_at_once_and_ends_like_the_other()
    {
        using var game = new HeadlessGame();
        Screen.mode = WindowMode.ExclusiveFullScreen;
        Screen.SetResolution(1600, 900);
        Assert.Equal((1600, 900), (Screen.width, Screen.height));
        Screen.ToggleFullScreen();
        Assert.Equal(WindowMode.Windowed, Screen.mode);
    }
}
