namespace Tolerance.Engine.Tests.UI;

public class ScreenTests
{
    [Theory, InlineData(WindowMode.FullScreen), InlineData(WindowMode.Maximized)]
    public void A_size_chosen_in_another_mode_is_applied_on_the_return_to_a_window(WindowMode mode)
    {
        using var game = new HeadlessGame();
        Screen.mode = mode;
        Screen.SetResolution(1600, 900);
        Assert.Equal((1280, 720), (Screen.width, Screen.height));
        Screen.mode = WindowMode.Windowed;
        Assert.Equal((1600, 900), (Screen.width, Screen.height));
    }
}
