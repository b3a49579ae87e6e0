namespace VantorFPSRuntime
{
    public interface IControllerCamera { SystemModules.ControllerModules.CameraControl GetCameraControl(); }
}

namespace VantorFPSRuntime.SystemModules.ControllerModules
{
    /// <summary>Whether an input toggles or must be held.</summary>
    public enum InputHandleType { Trigger, Hold }

    public interface ICameraControl { void Initialize(Component controller); }
    public interface ICameraZoom
    {
        void ZoomIn();
        void ZoomOut();
        bool IsZooming();
        event Action? OnStartZoomCallback, OnStopZoomCallback;
        event Func<bool>? ZoomConditionCallback;
    }

    /// <summary>The camera of a self-contained controller. It is not a component: the controller updates it.</summary>
    public abstract class CameraControl : ICameraControl, ICameraZoom
    {
        [NotCloned] protected Component controller = null!;

        public virtual void Initialize(Component controller) => this.controller = controller;
        public Component GetController() => controller;
        /// <summary>Called at the start of the controller's Update, before it moves.</summary>
        public void Internal_Update() => Update();
        protected abstract void Update();

        public abstract void ZoomIn();
        public abstract void ZoomOut();
        public abstract bool IsZooming();
        public abstract event Action? OnStartZoomCallback, OnStopZoomCallback;
        public abstract event Func<bool>? ZoomConditionCallback;
    }
}
