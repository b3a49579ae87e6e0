namespace VantorFPSRuntime.UIModules.IMGUI.Crosshair;

public enum RotationSide { None, Left, Right }

/// <summary>An immediate-mode crosshair preset: it needs no UI objects of its own, and can rotate.</summary>
public abstract class CrosshairPreset(CrosshairPainter painter) : UIElements.Crosshair.CrosshairPreset
{
    public RotationSide rotationSide;
    /// <summary>The fixed angle in degrees, and the speed in degrees per second when rotating.</summary>
    public float angle, rotationSpeed = 25;
    private float updatedAngle;

    protected abstract void OnElementsGUI(float spread);
    public override void SetVisibility(bool value) => painter.enabled = value;
    protected override void OnElementsUI(float spread)
    {
        ProcesssingRotation();
        painter.Begin(updatedAngle);
        OnElementsGUI(spread);
    }
    protected void ProcesssingRotation()
    {
        float turned = rotationSpeed * Time.deltaTime;
        updatedAngle = rotationSide switch { RotationSide.Left => (updatedAngle - turned) % 360,
            RotationSide.Right => (updatedAngle + turned) % 360, _ => angle };
    }

    /// <param name="center">The element's centre, relative to the crosshair's.</param>
    protected void DrawElement(CrosshairElement element, Vector2 center, Vector2 size) => painter.Add(element, new(center - size / 2, size));
}

/// <summary>Four arms and a centre dot. The spread is the gap between opposite arms.</summary>
public sealed class GunCrosshairPreset(CrosshairPainter painter) : CrosshairPreset(painter)
{
    public CrosshairElement upElement = new(null, 3, 15), downElement = new(null, 3, 15),
        leftElement = new(null, 3, 15), rightElement = new(null, 3, 15), centerPoint = new(null, 2, 2);

    protected override void OnElementsGUI(float spread)
    {
        Upright(upElement, 1);
        Upright(downElement, -1);
        Lying(leftElement, -1);
        Lying(rightElement, 1);
        DrawElement(centerPoint, default, new(centerPoint.width, centerPoint.height));

        void Upright(CrosshairElement arm, int sign) => DrawElement(arm, new(0, sign * (spread + arm.height) / 2), new(arm.width, arm.height));
        void Lying(CrosshairElement arm, int sign) => DrawElement(arm, new(sign * (spread + arm.height) / 2, 0), new(arm.height, arm.width));
    }
}

/// <summary>One image that grows with the spread, such as a ring.</summary>
public sealed class ShotgunCrosshairPreset(CrosshairPainter painter) : CrosshairPreset(painter)
{
    public CrosshairElement element = new(null, 0, 0);
    protected override void OnElementsGUI(float spread) => DrawElement(element, default, new Vector2(element.width, element.height) + new Vector2(spread));
}
