using Tolerance.Content.Effects;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Targets;

/// <summary>Steel props that don't break: the first hit frees them and knocks them away from the shooter. Their pivots are at the base.</summary>
internal static class LooseProps
{
    public const string Can = "Props/Can", Drum = "Props/Drum";
    private static readonly Substance Tin = new(0xFFA9ABAB, 1, 0.35f, Grain.Brushed), Blue = new(0xFF2F4E68, 0.2f, 0.45f, Grain.Fine, 1.4f);

    public static void Register()
    {
        Assets.RegisterTemplate(Can, static () => Make("Can", Tin, "0,0 0,33:2 3,34:1 105,34:1 108,33:2 104,31 104,0", mass: 0.3f, force: 90));
        Assets.RegisterTemplate(Drum, static () => Make("Drum", Blue,
            "0,0 0,285:6 20,290:4 290,284 300,291:3 310,284 580,284 590,291:3 600,284 860,290:4 880,285:6 866,270:3 866,0", mass: 5, force: 1100));
    }

    private static SceneObject Make(string name, Substance steel, string profile, float mass, float force)
    {
        var thing = new SceneObject(name);
        MeshRenderer form = Props.Put(thing, "Form", part => part.At(0, 0, 0, () => part.Lathe(steel, profile, 40), turn: 90));
        var hull = thing.AddComponent<MeshCollider>();
        (hull.mesh, hull.convex, hull.sharedMaterial) = (new CollisionMesh(form.mesh!), true, ImpactMarks.Metal);
        var body = thing.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.isKinematic) = (mass, true, true);
        Clatter.Attach(thing, "metalLands");
        var falls = thing.AddComponent<OnCollisionEvent>();
        var pushed = thing.AddComponent<ObjectCollisionCallback>();
        falls.triggerAllowedTags = pushed.triggerAllowedTags = [TNC.Bullet];
        (pushed.rb, pushed.addForce, pushed.force) = (body, true, force);
        return thing;
    }
}
