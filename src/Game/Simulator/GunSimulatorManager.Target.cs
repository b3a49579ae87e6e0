using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

// The paper target and the UI panel that plots its hits.
public sealed partial class GunSimulatorManager
{
    public sealed record DistanceData(string distanceString, float distance);

    public const string HitMarkerAddress = "Gun Simulator Hit Marker Prefab";
    private const float PhotoDistance = 1, PhotoAngle = 40;

    public List<DistanceData> targetDistances = [];
    public int markerHitMaxCount = 100;
    private readonly List<Image> hitMarkerPool = [];
    private int markerHitCount, currentTargetDistIndex;
    private bool autoOpenTargetUI;

    /// <summary>The target in the current scene.</summary>
    private GunSimulatorTargetObj? target;

    private void BindTarget()
    {
        AudioManager audio = AudioManager.instance;
        showTargetUIButton.OnClick(audio.PlayButton1SFX, ShowTargetUI);
        hideTargetUIButton.OnClick(audio.PlayButtonBack, HideTargetUI);
        decreaseTargetDistButton.onClick.AddListener(() => ChangeTargetDistance(false));
        increaseTargetDistButton.onClick.AddListener(() => ChangeTargetDistance(true));
        resetTargetButton.OnClick(audio.PlayButton2SFX, OnResetTargetButton);
        shareSimulatorResultButton.onClick.AddListener(() => ShareTarget().Forget("Taking a screenshot of the target"));
    }

    /// <summary>Takes a close-up screenshot of the target with all its hits. The bullet holes themselves are gone after a while.</summary>
    private async Task ShareTarget()
    {
        if (!target.IsAlive()) return;
        Camera camera = SceneObject.Instantiate(simCam, target.transform.parent);
        camera.enabled = false;
        Vector3 sheet = target.transform.TransformPoint(target.col.center), direction = Vector3.Normalize(sheet - simGunHolder.position);
        camera.transform.SetPositionAndRotation(sheet - direction * PhotoDistance, Angles.Look(direction, Vector3.UnitY));
        (camera.fieldOfView, camera.focusDistance) = (PhotoAngle, 0);
        SceneObject[] hits = [.. hitMarkerPool.Where(static marker => marker.sceneObject.activeSelf).Reverse() // the first on top
            .Select(marker => target.Mark(marker.rectTransform.anchorMin, marker.color))];
        await ScreenshotController.instance.OnCapture(camera);
        foreach (SceneObject hit in hits) SceneObject.Destroy(hit);
        SceneObject.Destroy(camera.sceneObject);
    }

    /// <summary>Registers the scene's target.</summary>
    public void InitTarget(GunSimulatorTargetObj sheet)
    {
        target = sheet;
        MoveTarget();
    }

    private void ReadyTarget()
    {
        HideTargetUI();
        autoOpenTargetUI = true;
        OnResetTargetButton();
        currentTargetDistIndex = 0;
        MoveTarget();
    }

    public void ShowTargetUI() => ToggleTargetUI(true);

    /// <summary>Also stops the panel from opening automatically for the rest of this visit.</summary>
    public void HideTargetUI()
    {
        autoOpenTargetUI = false;
        ToggleTargetUI(false);
    }

    private void ToggleTargetUI(bool shown)
    {
        targetUIBG.sceneObject.SetActive(shown);
        showTargetUIButton.SetActive(!shown);
    }

    public void ChangeTargetDistance(bool _increase)
    {
        int next = currentTargetDistIndex + (_increase ? 1 : -1);
        if (next < 0 || next >= targetDistances.Count) return;
        currentTargetDistIndex = next;
        AudioManager.instance.PlayButton2SFX();
        MoveTarget();
    }

    private void MoveTarget()
    {
        DistanceData chosen = targetDistances[currentTargetDistIndex];
        targetDistText.text = chosen.distanceString;
        decreaseTargetDistButton.interactable = currentTargetDistIndex > 0;
        increaseTargetDistButton.interactable = currentTargetDistIndex < targetDistances.Count - 1;
        if (target.IsAlive()) target.carrier.localPosition = target.carrier.localPosition with { X = chosen.distance };
    }

    /// <summary>Marks a hit on the panel.</summary>
    /// <param name="point">In world space.</param>
    public void OnTargetHit(Vector3 point)
    {
        // Not over the strip that leads to the ranges, where the button is hidden: a bullet may still be on its way.
        if (autoOpenTargetUI && showTargetUIButton.sceneObject.activeSelf) ShowTargetUI();
        Color color = markerHitOrderColors[Math.Min(markerHitCount, markerHitOrderColors.Count - 1)];
        if (++markerHitCount > markerHitMaxCount) return;
        Image? marker = hitMarkerPool.Find(candidate => !candidate.sceneObject.activeSelf);
        if (marker is null) hitMarkerPool.Add(marker = Assets.Instantiate(HitMarkerAddress, hitMarkerHolder).GetComponent<Image>()!);
        marker.sceneObject.SetActive(true);
        marker.color = color;
        Vector2 at = target!.PositionOf(point);
        (marker.rectTransform.anchorMin, marker.rectTransform.anchorMax, marker.rectTransform.anchoredPosition) = (at, at, Vector2.Zero);
        marker.transform.SetSiblingIndex(0); // behind the earlier ones, whose colours tell their order
    }

    public void OnResetTargetButton()
    {
        markerHitCount = 0;
        foreach (Image marker in hitMarkerPool) marker.sceneObject.SetActive(false);
        if (target.IsAlive()) target.Renew();
    }
}
