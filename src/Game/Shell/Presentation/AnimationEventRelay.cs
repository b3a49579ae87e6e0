namespace Tolerance.Game;

/// <summary>Forwards animation events to methods of other components, by name. No scene of the game uses it.</summary>
public sealed class AnimationEventRelay : Component
{
    public sealed class EventTarget
    {
        public string eventName = "", methodName = "";
        public Component? targetScript;
    }
    public List<EventTarget> eventTargets = [];

    public void RelayEvent(string eventName)
    {
        foreach (EventTarget target in eventTargets)
        {
            if (target.eventName != eventName || !target.targetScript.IsAlive()) continue;
            if (target.targetScript.GetType().GetMethod(target.methodName, Type.EmptyTypes) is { } method) method.Invoke(target.targetScript, null);
            else Log.Warning($"Method '{target.methodName}' not found on {target.targetScript.GetType().Name}");
        }
    }
}
