namespace VantorFPSRuntime.CoreModules;

public interface IControlInput { Vector2 GetControlInput(); }

/// <summary>Something that can be put back as it was at the beginning.</summary>
public interface IRestorable { void Restore(); }
