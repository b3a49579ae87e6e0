/*
 * Shows loading progress and turns UI towards a target by polling once per frame. The three
 * progress components ask their scene loader in Update and write the result to the UI component on
 * their own object, keeping nothing between frames. The billboard is independent of them: in
 * LateUpdate it finds a target by tag if it needs one, then copies its rotation.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.SceneManagement;

namespace VantorFPSRuntime.UIModules.UIElements;

/// <summary>Loading progress as a filled image.</summary>
public sealed class CircleLoadingProgress : Component
{
    public SceneLoader sceneLoader = null!;
    protected override void Update() => GetComponent<Image>()!.fillAmount = sceneLoader.GetLoadingProgress();
}

/// <summary>Loading progress as a bar.</summary>
public sealed class SliderLoadingProgress : Component
{
    public SceneLoader sceneLoader = null!;
    protected override void Update() => GetComponent<Slider>()!.value = sceneLoader.GetLoadingProgress();
}

/// <summary>Loading progress as a percentage.</summary>
public sealed class ValueLoadingProgress : Component
{
    public SceneLoader sceneLoader = null!;
    public string format = "F0";
    /// <summary>
    /// Scales a fraction to a percentage: 0.5 with "F0" shows 50, without a percent sign.
    /// </summary>
    protected override void Update() => GetComponent<Text>()!.text = (sceneLoader.GetLoadingProgress() * 100).ToString(format, CultureInfo.InvariantCulture);
}

/// <summary>A billboard: copies a target's rotation, usually the camera's.</summary>
public sealed class UIBillboardEffect : Component
{
    private const float SearchSeconds = 1;

    public string targetTag = "";
    public Transform? targetReference;
    private float nextSearch;

    protected override void LateUpdate()
    {
        // Searches only while the target is missing, destroyed or inactive, and waits
        // SearchSeconds between attempts, so a tag without a match isn't looked up every frame.
        if (!(targetReference.IsAlive() && targetReference.sceneObject.activeInHierarchy) && targetTag.Length > 0 && Time.time >= nextSearch)
        {
            // A failed search keeps the old reference, so a target that is merely inactive is
            // still followed.
            targetReference = SceneObject.FindWithTag(targetTag)?.transform ?? targetReference;
            nextSearch = Time.time + SearchSeconds;
        }
        if (targetReference.IsAlive()) transform.rotation = targetReference!.rotation;
    }
}
