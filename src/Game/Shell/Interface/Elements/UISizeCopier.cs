using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Copies the size of another element. No scene of the game uses it.</summary>
public sealed class UISizeCopier : Component
{
    public RectTransform? target;

    protected override void LateUpdate()
    {
        if (target.IsAlive() && transform is RectTransform own && own.size != target.size) own.SetSize(target.size);
    }
}
