namespace VantorFPSRuntime
{
    public interface IControllerCamera { SystemModules.ControllerModules.CameraControl GetCameraControl(); }
}

namespace VantorFPSRuntime.SystemModules.ControllerModules
{
    /// <summary>What an input that is held or tapped does.</summary>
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

    /// <summary>The eye of a controller that brings its own: no component, but led by the controller.</summary>
    public abstract class CameraControl : ICameraControl, ICameraZoom
    {
        [NotCloned] protected Component controller = null!;

        public virtual void Initialize(Component controller) => this.controller = controller;
        public Component GetController() => controller;
        /// <summary>At the start of each of the controller's frames, before it moves.</summary>
        public void Internal_Update() => Update();
        protected abstract void Update();

        public abstract void ZoomIn();
        public abstract void ZoomOut();
        public abstract bool IsZooming();
        public abstract event Action? OnStartZoomCallback, OnStopZoomCallback;
        public abstract event Func<bool>? ZoomConditionCallback;
    }
}
