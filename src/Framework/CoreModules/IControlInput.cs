namespace VantorFPSRuntime.CoreModules;

public interface IControlInput { Vector2 GetControlInput(); }

/// <summary>Can be reset to its initial state.</summary>
public interface IRestorable { void Restore(); }
