/*
 * Moves a hinge transform towards a local pose picked by the player's current controller state.
 * Awake finds the motor among the parents, and LateUpdate looks its state up in the preset
 * dictionary each frame. Without a preset the hinge heads back to zero position and identity
 * rotation at the component's own rates.
 */
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Offsets the weapon's pose by controller state, such as to the side while sprinting.</summary>
public class OverrideWeaponTransformation : Component
{
    public class Preset
    {
        public Vector3 position, eulerAngles;
        /// <summary>
        /// Rates per second, not durations: at 12.5 a frame of 0.02 s covers 12.5 * 0.02 = 0.25 of
        /// the remaining distance, and one of 0.08 s or longer reaches the pose.
        /// </summary>
        public float positionSmooth = 12.5f, rotationSmooth = 12.5f;

        public Vector3 GetPosition() => position;
        public void SetPosition(Vector3 value) => position = value;
        public float GetPositionSmooth() => positionSmooth;
        public void SetPositionSmooth(float value) => positionSmooth = value;
        public Vector3 GetEulerAngles() => eulerAngles;
        public void SetEulerAngles(Vector3 value) => eulerAngles = value;
        public float GetRotationSmooth() => rotationSmooth;
        public void SetRotationSmooth(float value) => rotationSmooth = value;
    }

    /// <summary>
    /// The base class exchanges the contents with these two arrays through the overrides, so a key
    /// and its preset have to share an index.
    /// </summary>
    public class PresetDictionary : SerializableDictionary<ControllerState, Preset>
    {
        private ControllerState[]? keys;
        private Preset[]? values;
        protected override ControllerState[]? GetKeys() => keys;
        protected override Preset[]? GetValues() => values;
        protected override void SetKeys(ControllerState[]? keys) => this.keys = keys;
        protected override void SetValues(Preset[]? values) => this.values = values;
    }

    public Transform hinge = null!;
    public PresetDictionary presets = new();
    /// <summary>Return rates for states without a preset. At 0 the weapon stays where it is.</summary>
    public float positionSmooth, rotationSmooth;
    [NotCloned] private IPlayerMotor controller = null!;

    protected override void Awake() => controller = GetComponentInParent<IPlayerMotor>(includeInactive: true)!;

    protected override void LateUpdate()
    {
        if (presets.TryGetValue(controller.GetState(), out Preset? preset))
            hinge.Follow(preset.position, preset.positionSmooth, Angles.ToRotation(preset.eulerAngles), preset.rotationSmooth);
        else hinge.Follow(Vector3.Zero, positionSmooth, Quaternion.Identity, rotationSmooth);
    }
}
