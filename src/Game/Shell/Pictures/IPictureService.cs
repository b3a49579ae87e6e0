namespace Tolerance.Game;

/// <summary>Takes pictures and gives them away. On a desktop sharing saves the picture and copies its path.</summary>
public interface IPictureService
{
    /// <summary>A picture of what a camera sees, without the interface, or none. With a subject it is all about that.</summary>
    Task<Texture?> Capture(Camera view, Bounds? subject);
    /// <summary>Hands the last picture on; the path where it lies, or null if that failed.</summary>
    Task<string?> Share();
}
