namespace VantorFPSRuntime.SystemModules;

/// <summary>A camera shake: initialised when registered, updated every frame, removed when finished.</summary>
public interface ICameraShake
{
    void Initialize(Vector3 cameraPosition, Quaternion cameraRotation);
    void Update(float deltaTime, Vector3 cameraPosition, Quaternion cameraRotation);
    bool IsFinished();
    Displacement GetCurrentDisplacement();
}

/// <summary>Controls or ends a continuous shake.</summary>
public interface IAmplitudeController
{
    void SetTargetAmplitude(float value);
    /// <summary>Fades out.</summary>
    void Finish();
    void FinishImmediately();
}
