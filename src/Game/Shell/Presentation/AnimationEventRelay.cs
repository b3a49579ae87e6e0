namespace Tolerance.Game;

/// <summary>Leads a clip's event to an operation of any component.</summary>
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
