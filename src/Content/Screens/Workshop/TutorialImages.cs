using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens.Workshop;

/// <summary>Renders the gun tutorial's illustrations from game models: a crate, cards, an exploded gun, a rack with an empty slot.</summary>
internal static class TutorialImages
{
    private const float CardSpacing = 0.4f, ExplodeScale = 1.42f;
    private static readonly Substance EmptySlotMaterial = new(0xFF2CF3F0, 0, 0.6f, Grain.None, Paintable: false);
    private static readonly (int Width, int Height) Size = (840, 420);

    public static string Address(int page) => $"Gun Tutorial/{page + 1}";

    public static Sprite Render(int page)
    {
        string model = GunCrate.Address(GunCrateID.ENFORCER);
        if (page > 0) Assets.RegisterTemplate(model = Address(page) + " Model", page switch { 1 => Cards, 2 => Parts, _ => Wall });
        return ThumbnailRenderer.Of(new($"Tutorial {page + 1}", Assets.Load<SceneObject>(model), [], Size, page is 0 or 1 ? new(14, 24) : Vector2.Zero));
    }

    private static SceneObject Cards()
    {
        var made = new SceneObject("Cards");
        GunID[] guns = [GunID.M1911, GunID.GLOCK, GunID.DEAGLE];
        for (int i = 0; i < guns.Length; i++)
        {
            MeshRenderer gun = Props.Gun(guns[i], made, coarse: false);
            gun.transform.localPosition = new Vector3(0.03f, 0, i * CardSpacing) - gun.mesh!.bounds.Center;
            MeshRenderer card = Props.Put(made, "Card", part => part.Slab(RoomMaterials.Slate, Shape.Rect(-170, -115, 340, 230, 12), -34, -26, 2));
            card.transform.localPosition = new(0, 0, i * CardSpacing);
        }
        return made;
    }

    private static SceneObject Parts()
    {
        var made = new SceneObject("Parts");
        foreach (FittedPart part in Props.Assemble(GunID.M4, coarse: false, Props.DefaultGunParts).Parts)
        {
            if (part.Part.Pieces.Count == 0) continue;
            MeshRenderer piece = Props.Put(made, part.Category,
                Mesh.From(part.Part.Pieces.Select(shape => (shape.Mesh, part.TransformOf(shape))), part.Category), Props.Plain);
            piece.transform.localPosition = piece.mesh!.bounds.Center * (ExplodeScale - 1) * new Vector3(0, 1.6f, 1);
        }
        return made;
    }

    private static SceneObject Wall()
    {
        var made = new SceneObject("Wall");
        Props.Put(made, "Board", part =>
        {
            part.Slab(RoomMaterials.Board, Shape.Rect(-640, -320, 1280, 640, 10), -70, -50, 4);
            foreach (float y in new[] { 195f, -10f, -225f }) foreach (float x in new[] { -190f, 190f })
                part.Slab(RoomMaterials.Steel, Shape.Rect(x - 5, y, 10, 26, 3), -50, 10, 2);
            // The empty slot, outlined as in the rack room.
            foreach ((float x, float y, float width, float height) in new[] { (-470f, -90f, 940f, 6f), (-470f, 84f, 940f, 6f),
                (-470f, -90f, 6f, 180f), (464f, -90f, 6f, 180f) })
                part.Slab(EmptySlotMaterial, Shape.Rect(x, y, width, height, 0), -50, -46, 0);
        });
        (GunID Gun, float Y)[] hung = [(GunID.AK, 0.21f), (GunID.M4, -0.21f)];
        foreach ((GunID id, float y) in hung)
        {
            MeshRenderer gun = Props.Gun(id, made, coarse: false);
            gun.transform.localPosition = new Vector3(0, y, 0) - gun.mesh!.bounds.Center;
        }
        return made;
    }
}
