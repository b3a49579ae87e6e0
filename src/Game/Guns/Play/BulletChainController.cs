namespace Tolerance.Game.Guns;

/// <summary>Visible cartridges: the end of a belt, the top of a magazine or a cylinder.</summary>
public sealed class BulletChainController : Component
{
    /// <summary>The next to be fired comes first.</summary>
    public List<SceneObject> bullets = [];

    public void VisuallyExpendBullet(int index) { if (index >= 0 && index < bullets.Count) bullets[index].SetActive(false); }
    /// <summary>After the last shot.</summary>
    public void HideAll() { foreach (SceneObject bullet in bullets) bullet.SetActive(false); }
    /// <summary>Shows all cartridges; the flag is ignored.</summary>
    public void ToggleAllBullet(bool flag) { foreach (SceneObject bullet in bullets) bullet.SetActive(true); }
}
