using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Hanging lamps that swing when a door of their house is used, or when the player enters the hut.</summary>
internal static class SwingingLamp
{
    private const float MaxAngle = 26, SwingsPerSecond = 0.9f;

    /// <param name="house">The parent of the lamp and of the doors that affect it.</param>
    public static void Attach(SceneObject lamp, Transform house)
    {
        var swings = lamp.AddComponent<CameraShakeBuilder>();
        (swings.playOnAwake, swings.loop, swings.builds) = (false, false, [Swing()]);
        var draught = lamp.AddComponent<EventCallbackReceiver>();
        draught.callbacks = [.. house.Children.Select(static thing => thing.GetComponent<Door>()).OfType<Door>().Select(door => SwingOnDoor(door, swings))];
    }

    /// <summary>Swings a house's lamps when something enters a trigger zone.</summary>
    public static void ShakeAll(SceneObject zone, SceneObject house)
    {
        List<CameraShakeBuilder> lamps = house.GetComponentsInChildren<CameraShakeBuilder>(includeInactive: true);
        zone.AddComponent<TriggerEventReceiver>().RegisterEnterEvent(_ => lamps.ForEach(static lamp => lamp.Execute()));
    }

    private static EventCallbackReceiver.CallbackReceiver SwingOnDoor(Door door, CameraShakeBuilder lamp)
    {
        var moved = new SceneEvent();
        moved.Bind(lamp, static lamp => lamp.Execute());
        var heard = new EventCallbackReceiver.CallbackReceiver();
        heard.Bind(door, nameof(Door.OnExecutedCallback), moved);
        return heard;
    }

    private static CameraShakeBuilder.Build Swing()
    {
        var swing = new CameraShakeBuilder.Build();
        swing.SetAlgorithm(CameraShakeBuilder.Build.Algorithm.PerlinNoise);
        swing.SetPerlinSettings(new(new(default, new(MaxAngle, 0, MaxAngle)), [new(SwingsPerSecond, 1)],
            new(attack: 1.6f, sustain: 0.6f, decay: 0.2f, Degree.Quadratic), null));
        return swing;
    }
}
