/*
 * Holds the settings and state of one screen and applies everything that opening or closing
 * involves. Inititalize must come first, as it prepares the fade, finds the action and reads
 * whether the canvas starts open. After that, Toggle is the single path for changes: it shows or
 * hides the canvas, locks or frees input maps, overrides or restores the time scale and sets the
 * cursor. Closing has to undo what opening did, so the settings should stay the same while the
 * screen is open.
 */
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.SystemModules;

public partial class CanvasManager
{
    /// <summary>An overlay screen. While open it can pause the game and lock input maps.</summary>
    public class CanvasProperty(Canvas canvas, string inputPath = "<map>/<action>")
    {
        public Canvas canvas = canvas;
        /// <summary>The action that opens and closes it; empty for none.</summary>
        public string inputPath = inputPath;
        public bool crossfade;
        /// <summary>Deactivates the canvas once it has faded out.</summary>
        public bool disable = true;
        /// <summary>Open only while the key is held.</summary>
        public bool holdInteraction;
        public bool hardwareCursor = true;
        public bool freezeTime = true;
        /// <summary>
        /// Used only with freezeTime; the default 0 stops game time.
        /// </summary>
        public float freezeScale;
        public List<string>? lockMapNames = ["Player"];
        [NotCloned] private bool isActive;
        [NotCloned] private InputAction? inputAction;
        [NotCloned] private GroupTransition? groupTransition;
        /// <summary>
        /// Held from opening to closing; disposing it ends the override.
        /// </summary>
        [NotCloned] private IDisposable? timeScaleOverride;

        /// <summary>Raised after opening or closing.</summary>
        public event Action<bool>? Toggled;

        /// <summary>
        /// A null lockMapNames keeps the default list with Player, so pass an empty list to lock
        /// nothing.
        /// </summary>
        public CanvasProperty(Canvas canvas, string inputPath, bool crossfade, bool disable, bool holdInteraction = false, bool hardwareCursor = true,
            bool freezeTime = true, float freezeScale = 0, List<string>? lockMapNames = null) : this(canvas, inputPath)
        {
            (this.crossfade, this.disable, this.holdInteraction, this.hardwareCursor) = (crossfade, disable, holdInteraction, hardwareCursor);
            (this.freezeTime, this.freezeScale, this.lockMapNames) = (freezeTime, freezeScale, lockMapNames ?? this.lockMapNames);
        }

        public bool IsActive() => isActive;
        public int GetOrder() => canvas.sortingOrder;

        public void Inititalize()
        {
            if (crossfade) PrepareFade();
            if (inputPath.Length > 0) inputAction = InputReceiver.Asset.FindAction(inputPath);
            // Needs PrepareFade to have run. With crossfade, an alpha above 0, even 0.1, counts as
            // open.
            isActive = crossfade ? groupTransition!.group.alpha > 0 : canvas.sceneObject.activeSelf;
        }

        private void PrepareFade()
        {
            groupTransition = canvas.GetComponent<GroupTransition>();
            // An existing transition keeps its group and alpha; a new one starts hidden.
            if (groupTransition is null)
            {
                var group = canvas.sceneObject.GetOrAddComponent<CanvasGroup>();
                group.alpha = 0;
                groupTransition = canvas.sceneObject.AddComponent<GroupTransition>();
                groupTransition.group = group;
                if (disable) canvas.sceneObject.SetActive(false);
            }
            // Deactivation waits for the end of the fade, which would otherwise not be seen.
            if (disable) groupTransition.OnFadeOutCompleteCallback += OnDisableAction;
        }
        public void OnDisableAction() => canvas.sceneObject.SetActive(false);

        public void Toggle() => Toggle(!isActive);
        public void Toggle(bool value)
        {
            // A repeated call must end here: opening twice would add the predicate again and lose
            // the first time scale override before it is disposed.
            if (value == isActive) return;
            isActive = value;
            Show(value);
            if (holdInteraction && inputAction is not null)
            {
                // Removed in both cases and added only on opening, so there is at most one
                // subscription; removing an absent handler does nothing.
                inputAction.canceled -= BreckActiveSelf;
                if (value) inputAction.canceled += BreckActiveSelf;
            }
            if (value)
            {
                InputReceiver.EnableMapPredicate += InputPredicate;
                foreach (string map in lockMapNames ?? []) InputReceiver.DisableMap(map);
                if (freezeTime) timeScaleOverride = Time.OverrideScale(freezeScale);
            }
            else
            {
                UnlockInputMaps();
                timeScaleOverride?.Dispose();
            }
            if (hardwareCursor) InputReceiver.HardwareCursor(value);
            Toggled?.Invoke(value);
        }

        private void Show(bool value)
        {
            // Skips only the visible part: Toggle still frees the maps, time and cursor when the
            // canvas is gone.
            if (!canvas.IsAlive()) return;
            if (!crossfade) { canvas.sceneObject.SetActive(value); return; }
            // Precedes FadeIn because the last fade-out may have left the canvas inactive.
            if (value && disable) canvas.sceneObject.SetActive(true);
            if (value) groupTransition!.FadeIn(); else groupTransition!.FadeOut();
        }

        /// <summary>Vetoes enabling the maps that this screen has locked.</summary>
        public bool InputPredicate(string name) => lockMapNames?.Contains(name) != true;
        public void UnlockInputMaps()
        {
            // The screen's own veto goes first, or it would block the EnableMap calls below.
            // Vetoes by other open screens stay in force.
            InputReceiver.EnableMapPredicate -= InputPredicate;
            foreach (string map in lockMapNames ?? []) InputReceiver.EnableMap(map);
        }
        /// <summary>
        /// Subscribed by Toggle only while a hold screen is open; closing here also removes the
        /// subscription.
        /// </summary>
        public void BreckActiveSelf(InputContext context) { if (isActive && context.canceled) Toggle(false); }

        public void EnableInputAction() => inputAction?.Enable();
        public void DisableInputAction() => inputAction?.Disable();

        public Canvas GetCanvas() => canvas;
        public void SetCanvas(Canvas value) => canvas = value;
        public string GetInputPath() => inputPath;
        /// <summary>
        /// The path is looked up only in Inititalize, so a later change leaves the current action
        /// in place.
        /// </summary>
        public void SetInputPath(string value) => inputPath = value;
        public InputAction? GetInputAction() => inputAction;
        public void SetInputAction(InputAction? value) => inputAction = value;
        public bool Crossfade() => crossfade;
        /// <summary>
        /// Set it before Inititalize: Show expects the transition prepared there as soon as this is
        /// true.
        /// </summary>
        public void Crossfade(bool value) => crossfade = value;
        public bool HoldInteraction() => holdInteraction;
        public void HoldInteraction(bool value) => holdInteraction = value;
        public bool HardwareCursor() => hardwareCursor;
        public void HardwareCursor(bool value) => hardwareCursor = value;
        public bool FreezeTime() => freezeTime;
        public void FreezeTime(bool value) => freezeTime = value;
        public float GetFreezeScale() => freezeScale;
        public void SetFreezeScale(float value) => freezeScale = value;
    }
}
