/*
 * Defines the breakable sets and registers a template for each under the addresses that Addresses
 * lists. Register must run before one of those addresses is loaded; Build then assembles the set
 * when its template is asked for. Build places the stack through Put, links gas bottles to their
 * neighbours, and adds two tables of props and some loose ones. Put makes each breakable ready to
 * be shot: body, bullet trigger and, for gas bottles, the explosion.
 */
using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Ranges;

/// <summary>The destruction range's sets of breakables: a stack in the middle and two tables of smaller props.</summary>
internal static class BreakableSets
{
    private const string Prefix = "Breakable Sets/";
    /// <summary>How near to a gas bottle something must stand to burst with it, in metres.</summary>
    private const float ChainDistance = 1.7f;
    /// <summary>
    /// Position relative to the set's root, and a turn about the vertical axis in degrees.
    /// </summary>
    private readonly record struct Placement(string What, float X, float Y, float Z, float Turn = 0);

    private static readonly (string Name, Placement[] Stack)[] All =
    [
        ("Crates", [new(Breakables.Crate, -0.54f, 0, 0.05f, 6), new(Breakables.Crate, 0.55f, 0, 0.02f, -5),
            new(Breakables.Crate, -0.28f, 0.49f, 0, -4), new(Breakables.Crate, 0.27f, 0.49f, 0.04f, 8), new(Breakables.Television, 0, 0.98f, 0, 4),
            new(Breakables.GasBottle, 1.05f, 0, -0.25f)]),
        ("Barrels", [new(Breakables.Barrel, -0.6f, 0, 0, 30), new(Breakables.Barrel, 0.05f, 0, 0.1f, 70), new(Breakables.Barrel, 0.7f, 0, 0, 10),
            new(Breakables.Melon, -0.6f, 0.87f, 0), new(Breakables.Melon, 0.05f, 0.87f, 0.1f, 40), new(Breakables.Melon, 0.7f, 0.87f, 0, 80),
            new(Breakables.GasBottle, -1.15f, 0, 0.1f)]),
        ("Screens", [new(Breakables.Crate, -0.68f, 0, 0), new(Breakables.Crate, 0, 0, 0), new(Breakables.Crate, 0.68f, 0, 0),
            new(Breakables.Television, -0.68f, 0.49f, 0, 8), new(Breakables.Television, 0, 0.49f, 0, -3),
            new(Breakables.Television, 0.68f, 0.49f, 0, -9), new(Breakables.Television, 0, 0, 0.7f)]),
        ("Gas", [new(Breakables.GasBottle, -0.5f, 0, 0), new(Breakables.GasBottle, 0, 0, 0.15f, 50), new(Breakables.GasBottle, 0.5f, 0, 0, 20),
            new(Breakables.Crate, -1.05f, 0, 0.05f, 9), new(Breakables.Crate, 1.05f, 0, 0.05f, -7), new(Breakables.Television, 0, 0, 0.55f)]),
    ];
    /// <summary>
    /// Build walks through this list cyclically, so its order decides which props end up side by
    /// side.
    /// </summary>
    private static readonly string[] Tableware = [Breakables.Vase, Breakables.GreenBottle, Breakables.Plate, Breakables.Bottle, Breakables.Jug, Breakables.Mug,
        Breakables.Melon, Breakables.Bottle];

    /// <summary>Cans on the tables' front edges, and drums on the floor beside the stack.</summary>
    private static readonly (string Prop, float X, float Y, float Z)[] Loose =
    [
        (LooseProps.Can, -2.95f, 0.665f, -3.62f), (LooseProps.Can, -2.6f, 0.665f, -3.62f), (LooseProps.Can, 2.6f, 0.665f, -3.58f),
        (LooseProps.Can, 2.95f, 0.665f, -3.58f), (LooseProps.Drum, -2.9f, -0.24f, 1.6f), (LooseProps.Drum, 2.6f, -0.24f, 1.6f),
        (LooseProps.Drum, 3.25f, -0.24f, 1.75f),
    ];

    public static string[] Addresses => [.. All.Select(static set => Prefix + set.Name)];

    public static void Register()
    {
        for (int i = 0; i < All.Length; i++)
        {
            // The lambda runs later and would otherwise share the loop's i, which by then equals
            // All.Length and is out of range.
            int index = i;
            Assets.RegisterTemplate(Prefix + All[i].Name, () => Build(index));
        }
    }

    private static SceneObject Build(int index)
    {
        var root = new SceneObject(All[index].Name);
        // Only the stack is collected here, so tableware and loose props never take part in a gas
        // bottle's chain.
        FractureParent[] stack = [.. All[index].Stack.Select(thing => Put(root, thing))];
        // Put sets the explosion effect on gas bottles alone, and they also get the
        // FractureCollateral used here. Each neighbour is represented by its first fragment. In
        // "Barrels", the barrel 1.2 from the bottle bursts with it, while the one 1.85 away
        // doesn't. Local positions can be compared because all of the stack shares one root.
        foreach (FractureParent bottle in stack.Where(static thing => thing.explosionVfxPrefab is not null))
            bottle.GetComponent<FractureCollateral>()!.collaterals = [.. stack.Where(other => other != bottle
                && Vector3.Distance(other.transform.localPosition, bottle.transform.localPosition) < ChainDistance).Select(static other => other.fragments[0])];
        // Two tables in front of the stack, one on each side.
        for (int i = 0; i < 5; i++)
        {
            // Each set starts 3 props further on, and the right table 5 after the left. Set 0 has
            // props 0 to 4 on the left and 5, 6, 7, 0, 1 on the right; set 1 has 3 to 7 and 0 to
            // 4.
            Put(root, new(Tableware[(index * 3 + i) % Tableware.Length], -3.55f + 0.4f * i, 0.665f, -3.4f, i * 40));
            Put(root, new(Tableware[(index * 3 + i + 5) % Tableware.Length], 2 + 0.4f * i, 0.665f, -3.2f, i * 40));
        }
        foreach ((string prop, float x, float y, float z) in Loose) Assets.Instantiate(prop, root.transform).transform.localPosition = new(x, y, z);
        return root;
    }

    /// <summary>
    /// Returns the breakable so that Build can link the stack; for the tables the result is
    /// ignored.
    /// </summary>
    private static FractureParent Put(SceneObject root, Placement thing)
    {
        SceneObject made = Assets.Instantiate(thing.What, root.transform);
        made.transform.SetLocalPose(new(thing.X, thing.Y, thing.Z), Angles.ToRotation(0, thing.Turn, 0));
        var breakable = made.GetComponent<FractureParent>()!;
        // Kinematic, so that the stack stands exactly as placed until something breaks.
        // Televisions count as heavy here, yet as fragile below.
        Rigidbody body = breakable.rb = made.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.isKinematic) =
            (thing.What is Breakables.Crate or Breakables.Barrel or Breakables.Television or Breakables.GasBottle ? 8 : 1.2f, true, true);
        // Only colliders tagged as bullets set off the trigger.
        breakable.triggerAllowedTags = [TNC.Bullet];
        // What stood on it falls.
        breakable.onCollisionCallback.Bind(breakable, static broken => broken.EnableAllPhysics());
        var shattering = made.GetComponent<Shattering>()!;
        shattering.fragile = thing.What is not (Breakables.Crate or Breakables.Barrel or Breakables.GasBottle);
        // The rest is for gas bottles: the explosion, and the collateral component that Build
        // fills once the whole stack exists.
        if (thing.What != Breakables.GasBottle) return breakable;
        (breakable.explosionForce, breakable.explosionRadius, breakable.explosionVfxPrefab) = (3000, 8, ShotEffects.Explosion);
        shattering.neighbours = made.AddComponent<FractureCollateral>();
        return breakable;
    }
}
