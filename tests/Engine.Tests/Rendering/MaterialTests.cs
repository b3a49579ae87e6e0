/*
 * Checks the difference between a renderer's own material and the shared one. Reading material
 * gives the renderer a private instance, while sharedMaterial still reaches all its users.
 */
namespace Tolerance.Engine.Tests.Rendering;

public class MaterialTests
{
    [Fact]
    public void A_material_instance_affects_only_its_own_renderer_even_after_cloning()
    {
        using var game = new HeadlessGame();
        var shared = new Material(Shader.lit);
        var first = new SceneObject("First").AddComponent<MeshRenderer>();
        var second = new SceneObject("Second").AddComponent<MeshRenderer>();
        first.sharedMaterial = second.sharedMaterial = shared;

        first.material.color = Color.red;
        Assert.Equal(Color.white, second.sharedMaterial!.color);

        // The clone starts from a renderer that already has a private instance. If both kept that
        // instance, the blue below would show up on the first one too.
        var clone = SceneObject.Instantiate(first);
        clone.material.color = Color.blue;
        Assert.Equal(Color.red, first.material.color);

        second.sharedMaterial.color = Color.green; // meant for everyone who uses it
        Assert.Equal(Color.green, shared.color);
    }
}
