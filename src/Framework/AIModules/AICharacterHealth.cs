/*
 * Stops an AI agent's state machine on death and restarts it on revival, after the base class has
 * handled each event. Awake fails loudly without an AIController, so the two handlers can use it
 * unchecked.
 */
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.AIModules;

/// <summary>Health of an AI agent. Its controller sleeps while it is dead.</summary>
public class AICharacterHealth : CharacterHealth
{
    [NotCloned] private AIController controller = null!;

    protected override void Awake()
    {
        base.Awake();
        controller = GetComponent<AIController>()
            ?? throw new InvalidOperationException($"{name}: an {nameof(AICharacterHealth)} needs an {nameof(AIController)}");
    }
    protected override void OnDead()
    {
        base.OnDead();
        controller.Sleep(true);
    }
    protected override void OnRevive()
    {
        base.OnRevive();
        controller.Sleep(false);
    }
}
