namespace VantorFPSRuntime.SystemModules
{
    /// <summary>Plays a scene that was made beforehand: a door, a lift, an alarm.</summary>
    public class InteractiveTimeline : InteractiveObject
    {
        public Animator playableDirector = null!;
        /// <summary>The state that is played, from its start.</summary>
        public string timeline = "";
        public bool executeOnce;
        [NotCloned] private bool isExecuted;

        public Animator GetPlayableDirector() => playableDirector;
        public void SetPlayableDirector(Animator value) => playableDirector = value;
        public bool ExecuteOnce() => executeOnce;
        public void ExecuteOnce(bool value) => executeOnce = value;
        public void ResetExecution() => isExecuted = false;

        protected override void CalculateMessageCode(Transform other, out int messageCode) => messageCode = isExecuted ? 1 : 0;
        public override bool Execute(Transform other)
        {
            if (executeOnce && isExecuted) return false;
            isExecuted = executeOnce;
            playableDirector.Play(timeline);
            return true;
        }
    }
}

/// <summary>Marks a ladder for those who climb.</summary>
public class InteractiveLadder : Component
{
    /// <summary>Moves the line along which one climbs.</summary>
    public Vector3 centerOffset;
    /// <summary>Degrees added to the way that one looks on it.</summary>
    public Vector3 rotationOffset;
}
