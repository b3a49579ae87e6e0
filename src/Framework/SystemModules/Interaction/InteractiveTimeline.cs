namespace VantorFPSRuntime.SystemModules
{
    /// <summary>Plays a scripted animation, such as a door, a lift or an alarm.</summary>
    public class InteractiveTimeline : InteractiveObject
    {
        public Animator playableDirector = null!;
        /// <summary>The animator state to play from its start.</summary>
        public string timeline = "";
        public bool executeOnce;
        [NotCloned] private bool isExecuted;

        protected override void CalculateMessageCode(Transform other, out int messageCode) => messageCode = isExecuted ? 1 : 0;
        public override bool Execute(Transform other)
        {
            if (executeOnce && isExecuted) return false;
            isExecuted = executeOnce;
            playableDirector.Play(timeline);
            return true;
        }

        public Animator GetPlayableDirector() => playableDirector;
        public void SetPlayableDirector(Animator value) => playableDirector = value;
        public bool ExecuteOnce() => executeOnce;
        public void ExecuteOnce(bool value) => executeOnce = value;
        public void ResetExecution() => isExecuted = false;
    }
}

/// <summary>Marks a collider as a climbable ladder.</summary>
public class InteractiveLadder : Component
{
    /// <summary>Offsets the climbing path.</summary>
    public Vector3 centerOffset;
    /// <summary>Offsets the climber's facing, in degrees.</summary>
    public Vector3 rotationOffset;
}
