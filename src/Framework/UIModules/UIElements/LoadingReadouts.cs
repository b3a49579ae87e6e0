using System.Globalization;
using Tolerance.Engine.UI;
using VantorFPSRuntime.CoreModules.SceneManagement;

namespace VantorFPSRuntime.UIModules.UIElements;

/// <summary>How far the next scene is, as a picture that fills.</summary>
public sealed class CircleLoadingProgress : Component
{
    public SceneLoader sceneLoader = null!;
    protected override void Update() => GetComponent<Image>()!.fillAmount = sceneLoader.GetLoadingProgress();
}

/// <summary>The same as a bar.</summary>
public sealed class SliderLoadingProgress : Component
{
    public SceneLoader sceneLoader = null!;
    protected override void Update() => GetComponent<Slider>()!.value = sceneLoader.GetLoadingProgress();
}

/// <summary>The same in percent.</summary>
public sealed class ValueLoadingProgress : Component
{
    public SceneLoader sceneLoader = null!;
    public string format = "F0";
    protected override void Update() => GetComponent<Text>()!.text = (sceneLoader.GetLoadingProgress() * 100).ToString(format, CultureInfo.InvariantCulture);
}

/// <summary>Turns with something else, so that it faces whoever looks.</summary>
public sealed class UIBillboardEffect : Component
{
    private const float SearchSeconds = 1;

    public string targetTag = "";
    public Transform? targetReference;
    private float nextSearch;

    protected override void LateUpdate()
    {
        if (!(targetReference.IsAlive() && targetReference.sceneObject.activeInHierarchy) && targetTag.Length > 0 && Time.time >= nextSearch)
        {
            targetReference = SceneObject.FindWithTag(targetTag)?.transform ?? targetReference;
            nextSearch = Time.time + SearchSeconds;
        }
        if (targetReference.IsAlive()) transform.rotation = targetReference!.rotation;
    }
}
