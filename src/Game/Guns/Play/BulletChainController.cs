namespace Tolerance.Game.Guns;

/// <summary>Cartridges in plain sight: a belt's end, the top of a magazine, a cylinder.</summary>
public sealed class BulletChainController : Component
{
    /// <summary>The next to be fired comes first.</summary>
    public List<SceneObject> bullets = [];

    public void VisuallyExpendBullet(int index) { if (index >= 0 && index < bullets.Count) bullets[index].SetActive(false); }
    /// <summary>After the last shot.</summary>
    public void HideAll() { foreach (SceneObject bullet in bullets) bullet.SetActive(false); }
    /// <summary>Shows all of them again, whatever the flag says.</summary>
    public void ToggleAllBullet(bool flag) { foreach (SceneObject bullet in bullets) bullet.SetActive(true); }
}
