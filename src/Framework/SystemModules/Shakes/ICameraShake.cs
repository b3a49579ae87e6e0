namespace VantorFPSRuntime.SystemModules;

/// <summary>One shake of a camera: begun when it is registered, moved on once a frame, dropped when it is finished.</summary>
public interface ICameraShake
{
    void Initialize(Vector3 cameraPosition, Quaternion cameraRotation);
    void Update(float deltaTime, Vector3 cameraPosition, Quaternion cameraRotation);
    bool IsFinished();
    Displacement GetCurrentDisplacement();
}

/// <summary>For those who steer or end a lasting shake.</summary>
public interface IAmplitudeController
{
    void SetTargetAmplitude(float value);
    /// <summary>Fades out.</summary>
    void Finish();
    void FinishImmediately();
}
