using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Showroom;

/// <summary>Previews the indoor levels, with their targets up and a gun in hand.</summary>
public static class IndoorViews
{
    public static void Register()
    {
        Scenes.Register("View Range Hall", Range);
        Scenes.Register("View Warehouse", Warehouse);
        Scenes.Register("View Neon Hall", Neon);
        Scenes.Register("View Test Lab", Lab);
        Scenes.Register("View Shoot House", House);
        Scenes.Register("View Gun Studio", Studio);
        Scenes.Register("View Lounge", () => { Range(); view.transform.position = new(3.55f, 1.7f, 0.3f); view.transform.LookAt(new(-0.6f, 1.05f, -4)); });
        Scenes.Register("View Tunnel",
            () => { Studio(); view.transform.position = new(-1.15f, 0.3f, -0.75f); view.transform.LookAt(new(0.55f, -0.02f, 0.02f)); });
        Scenes.Register("View Targets", Targets);
        Scenes.Register("View Breakables", Intact);
        Scenes.Register("View Broken", Broken);
        Scenes.Register("View Breaking", Breaking);
        Scenes.Register("View Burst", Burst);
    }

    private static Camera view = null!;

    private static SceneObject Begin(string room, Vector3 eye, Vector3 towards, float exposure = 1, float fieldOfView = 60, GunID? gun = GunID.M4)
    {
        SceneObject level = Assets.Instantiate(room);
        var head = new SceneObject("Head");
        head.transform.position = eye;
        head.transform.LookAt(towards);
        view = head.AddComponent<Camera>();
        (view.fieldOfView, view.exposure) = (fieldOfView, exposure);
        if (gun is { } held)
        {
            Transform hand = Props.Gun(held, head, coarse: false, Props.DefaultGunParts).transform;
            (hand.localPosition, hand.localRotation) =
                (held is GunID.GLOCK ? new(0.13f, -0.13f, 0.42f) : new(0.17f, -0.2f, 0.26f), Angles.ToRotation(-2, -3.5f, 0));
        }
        return level;
    }

    private static SceneObject Put(string what, SceneObject level, string where)
    {
        SceneObject made = Assets.Instantiate(what);
        Transform spot = level.transform.FindDeep(where) ?? throw new ArgumentException($"{level.name} has no \"{where}\"");
        made.transform.SetPositionAndRotation(spot.position, spot.rotation);
        return made;
    }

    private static void Range()
    {
        SceneObject level = Begin(RangeHall.Address, new(0, 1.62f, 0), new(0, 1.5f, 10), 1.1f);
        for (int i = 0; i < 4; i++) Put(TargetKit.Panel + TargetKit.PanelNames[i], level, $"Mode Panel {i + 1}");
        for (int i = 0; i < 3; i++) Put(TargetKit.Panel + TargetKit.PanelNames[i + 4], level, $"Distance Panel {i + 1}");
        Put(TargetKit.Popup + "White", level, "Target Spot 7 3");
        Put(TargetKit.Popup + "Yellow", level, "Target Spot 12 2");
        Put(TargetKit.Popup + "Red", level, "Target Spot 12 4");
        Put(TargetKit.SteelPopper, level, "Target Spot 18 3");
        Put(TargetKit.Bonus, level, "Target Spot 18 5");
        float[] further = [6, 1.5f, 8, 4, 0];
        for (int i = 0; i < 5; i++) Put(TargetKit.PaperSilhouette, level, $"Carrier {i + 1}").transform.position += new Vector3(0, 0, further[i]);
    }

    private static void Warehouse()
    {
        SceneObject level = Begin(Content.Rooms.Warehouse.Address, new(0, 1.62f, 0), new(0, 1.5f, 10), 0.95f);
        Vector3 plinth = Put(Breakables.Crate, level, "Plinth").transform.position;
        foreach ((string what, float x, float y, float z, float turn) in new (string, float, float, float, float)[]
        {
            (Breakables.Crate, -0.54f, 0, 0.05f, 6f), (Breakables.Crate, 0.55f, 0, 0.02f, -5), (Breakables.Crate, -0.28f, 0.48f, 0, -4),
            (Breakables.Crate, 0.27f, 0.48f, 0.04f, 8), (Breakables.Television, 0, 0.96f, 0, 4),
            (Breakables.Barrel, -1, 0, 0.5f, 0), (Breakables.GasBottle, 0.98f, 0, -0.3f, 0),
        })
            Assets.Instantiate(what).transform.SetPositionAndRotation(plinth + new Vector3(x, y, z), Angles.ToRotation(0, turn, 0));
        string[] left = [Breakables.Vase, Breakables.GreenBottle, Breakables.Plate, Breakables.Bottle,
            Breakables.Jug, Breakables.Mug, Breakables.Plate, Breakables.GreenBottle];
        string[] right = [Breakables.Melon, Breakables.Bottle, Breakables.Melon, Breakables.GreenBottle,
            Breakables.Vase, Breakables.Melon, Breakables.Mug, Breakables.Melon];
        for (int i = 0; i < 8; i++) { Put(left[i], level, $"Left Table {i + 1}"); Put(right[i], level, $"Right Table {i + 1}"); }
        string[] floor = [Breakables.Barrel, Breakables.GasBottle, Breakables.Crate, Breakables.GasBottle, Breakables.Barrel, Breakables.Crate,
            Breakables.Television, Breakables.Barrel, Breakables.Crate, Breakables.Barrel, Breakables.Barrel, Breakables.Television];
        for (int i = 0; i < 12; i++) Put(floor[i], level, $"Floor {i + 1}");
        for (int i = 1; i < 7; i++) if (i != 4) Put(i % 2 == 0 ? Breakables.Crate : Breakables.Barrel, level, $"Shelf {i}");
    }

    private static void Neon()
    {
        SceneObject level = Begin(NeonHall.Address, new(0, 1.62f, 0), new(0, 1.55f, 10), 1, 60, GunID.MPX);
        foreach (int spot in new[] { 1, 3, 5, 6, 7, 8, 9, 10, 11, 14 })
            Put(TargetKit.Popup + (spot is 6 or 9 ? "Neon Bonus" : "Neon"), level, $"Target Spot {spot}");
        Put(TargetKit.Popup + "Neon", level, "Target Spot 2").transform.FindDeep(TargetKit.Hinge)!.localRotation = Angles.ToRotation(38, 0, 0); // on its way up
    }

    private static void Lab()
    {
        SceneObject level = Begin(TestLab.Address, new(0, 1.62f, 0), new(0, 1.5f, 10), 0.8f, 60, GunID.MCX);
        for (int i = 1; i <= 10; i++)
        {
            if (i is 2 or 9) continue;
            SceneObject target = Put(TargetKit.Shrinking, level, $"Target Spot {i}");
            target.transform.FindDeep(TargetKit.Body)!.localScale = new(1 - i * 5 % 7 * 0.11f);
        }
    }

    private static void House()
    {
        SceneObject level = Begin(ShootHouse.Address, new(0, 1.62f, 0.8f), new(0, 1.5f, 10), 1, 60, GunID.GLOCK);
        string[] cast = ["Criminal Boss", "", "Hostage Woman", "Criminal Shotgun", "Criminal Shotgun", "", "Hostage Clerk",
            "Criminal Machine Pistol", "Criminal Pistol", "Hostage Cook"];
        for (int i = 0; i < 10; i++) if (cast[i] != "") Put(TargetKit.Figure + cast[i], level, $"Target Spot {i + 1}");
        Put(TargetKit.Figure + "Criminal Knife", level, "Captor Spot");
    }

    private static void Studio()
    {
        SceneObject level = Begin(GunStudio.Address, new(0.08f, 0.22f, -1.25f), new(0.06f, -0.02f, 0), 1, 40, null);
        (view.focusDistance, view.aperture, view.vignette) = (1.3f, 0.03f, 0.35f);
        Transform gun = Props.Gun(GunID.SCAR, level, coarse: false, Props.DefaultGunParts).transform;
        (gun.localPosition, gun.localRotation) = (new(-0.2f, 0, 0), Angles.ToRotation(0, 90, 0));
        Put(TargetKit.PaperSheet, level, "Sheet 5");
    }

    private static void Targets()
    {
        Begin(TestLab.Address, new(0, 1.55f, 1.75f), new(0, 1.28f, 5), 0.8f, 60, null);
        (string Name, float X, float Z)[] all =
        [
            (TargetKit.Popup + "White", -2.3f, 5), (TargetKit.Popup + "Red", -1.7f, 5), (TargetKit.Popup + "Yellow", -1.1f, 5),
            (TargetKit.Popup + "Orange", -0.5f, 5), (TargetKit.Popup + "Dark Orange", 0.1f, 5),
            (TargetKit.Bonus, 0.7f, 5), (TargetKit.SteelPopper, 1.3f, 5), (TargetKit.Shrinking, 2.1f, 5.1f),
        ];
        foreach ((string name, float x, float z) in all) Assets.Instantiate(name).transform.position = new(x, 0, z);
        int i = 0;
        foreach (string figure in TargetKit.FigureNames)
            Assets.Instantiate(TargetKit.Figure + figure).transform.position = new(-3.2f + 0.72f * i++, 0.55f, 6.3f);
        Assets.Instantiate(TargetKit.SteelPlate).transform.position = new(3.6f, 2.2f, 6);
        Assets.Instantiate(TargetKit.PaperSilhouette).transform.position = new(-3.9f, 2.5f, 6);
        Assets.Instantiate(TargetKit.PaperSheet).transform.position = new(3.2f, 0.9f, 5.6f);
        for (i = 0; i < TargetKit.PanelNames.Length; i++)
            Assets.Instantiate(TargetKit.Panel + TargetKit.PanelNames[i]).transform.position = new(-1.6f + 0.5f * i, 2.45f, 5.6f);
    }

    private static readonly string[] Kinds =
    [
        Breakables.Crate, Breakables.Barrel, Breakables.Television, Breakables.GasBottle, Breakables.Melon, Breakables.Jug, Breakables.Vase, Breakables.Plate,
        Breakables.Mug, Breakables.Bottle, Breakables.GreenBottle, Breakables.Pane,
    ];

    private static void Intact() => Show(false);
    private static void Broken() => Show(true);

    private static void Show(bool apart)
    {
        Begin(TestLab.Address, new(0, 1.5f, 2.6f), new(0, 0.55f, 5), 0.8f, 50, null);
        for (int i = 0; i < Kinds.Length; i++)
        {
            SceneObject thing = Assets.Instantiate(Kinds[i]);
            float x = i < 4 ? -1.5f + i : i < 11 ? -1.2f + (i - 4) * 0.36f : 2.2f;
            thing.transform.position = new(x, 0, i < 4 || i == 11 ? 5.3f : 4.4f);
            if (!apart) continue;
            var breakable = thing.GetComponent<FractureParent>()!;
            breakable.fragments[0].intact.SetActive(false);
            breakable.fragments[0].transform.parent!.sceneObject.SetActive(true);
            foreach (FractureFragment piece in breakable.fragments) piece.transform.localPosition *= 1.35f;
        }
    }

    private static void Breaking()
    {
        Warehouse();
        new SceneObject("Shots").AddComponent<BreaksAll>();
    }

    /// <summary>One table in the sun, from close by.</summary>
    private static void Burst()
    {
        Warehouse();
        SceneObject.Destroy(view.transform.GetChild(0).sceneObject);
        view.transform.position = new(1.75f, 1.34f, 2.7f);
        view.transform.LookAt(new(2.72f, 1.02f, 4.85f));
        (view.fieldOfView, view.focusDistance, view.aperture) = (36, 2.6f, 0.012f);
        new SceneObject("Shots").AddComponent<BreaksAll>().onlyOnTable = true;
    }
}

/// <summary>Breaks the nearby destructibles as if they were shot from the front.</summary>
internal sealed class BreaksAll : Component
{
    public bool onlyOnTable;

    protected override void Start()
    {
        int number = 0;
        foreach (FractureParent thing in SceneObject.FindAll<FractureParent>())
        {
            Vector3 at = thing.transform.position;
            if (at.Z > 9 || (onlyOnTable && (at.X < 1.5f || at.Z > 6 || number++ is not (2 or 4)))) continue;
            thing.Break();
        }
    }
}
