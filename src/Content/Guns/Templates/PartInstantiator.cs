using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Instantiates a part's scene objects from its blueprint.</summary>
/// <param name="covers">Names of the part's separate finish slots.</param>
/// <param name="working">Full detail with moving pieces and lights, for held guns; otherwise the low-poly display model.</param>
internal sealed class PartInstantiator(GunKit kit, string category, string id, string[] covers, bool working) : IPartBuilder
{
    private static readonly Material DefaultMaterial = new(Shader.lit, "as made"), Glass = new(Shader.lens, "glass"),
        Dark = new(Shader.lit, "lens cover") { color = new(0.01f, 0.012f, 0.015f) };
    /// <summary>Metres from a scope's lens to its cover, towards the eye.</summary>
    private const float CoverOffset = 0.001f;

    private PartBlueprint Blueprint => PartBlueprint.Of(kit.Part(category, id, coarse: !working), working);

    public void Prepare() => _ = Blueprint;

    public void Build(PartModel model)
    {
        for (int i = 0; i < model.pieces; i++) model.finishRenderers.Add([]);
        Make(Blueprint, model, model);
    }

    private void Make(PartBlueprint blueprint, PartModel onto, PartModel model)
    {
        var nodes = new SceneObject[blueprint.Nodes.Count];
        for (int i = 0; i < nodes.Length; i++)
        {
            PartBlueprint.Node node = blueprint.Nodes[i];
            nodes[i] = i == 0 ? onto.sceneObject : new SceneObject(node.Name, nodes[node.Parent].transform);
            if (i > 0) AddMovingPiece(nodes[i], node, onto);
            foreach ((string cover, Mesh mesh) in node.Meshes)
            {
                SceneObject shape = node.Meshes.Count == 1 ? nodes[i] : new SceneObject(cover, nodes[i].transform);
                var renderer = shape.AddComponent<MeshRenderer>();
                (renderer.mesh, renderer.sharedMaterial) = (mesh, DefaultMaterial);
                model.finishRenderers[Math.Max(0, Array.IndexOf(covers, cover))].Add(renderer);
            }
        }
        foreach (PartBlueprint.Point point in blueprint.Points) onto.sockets.Add(MakeSocket(point, nodes[point.On].transform));
        foreach (PartBlueprint.Pane pane in blueprint.Panes) AddGlass(pane, nodes[pane.On].transform, model);
        if (working) AddRoundsAndLights(onto, model);
        foreach ((string socket, PartBlueprint part) in blueprint.Adapters)
        {
            var adapter = new SceneObject("Adapter", onto.transform).AddComponent<PartModel>();
            onto.adapters.Add((socket, adapter.sceneObject));
            Make(part, adapter, model);
            adapter.sceneObject.SetActive(false);
        }
        foreach ((string socket, bool optional, PartBlueprint part) in blueprint.Companions)
        {
            var companion = new SceneObject(id + " " + socket, onto.transform).AddComponent<PartModel>();
            (companion.mountsAt, companion.optional) = (socket, optional);
            onto.companions.Add(companion);
            Make(part, companion, model);
        }
    }

    // Scene space mirrors modelling space, so rotation angles change sign.
    private static void AddMovingPiece(SceneObject shape, PartBlueprint.Node node, PartModel onto)
    {
        shape.transform.SetLocalPose(node.Pose.Position, node.Pose.Rotation);
        var piece = shape.AddComponent<MovingPiece>();
        (piece.move, piece.restPosition, piece.restRotation) = (node.Name, node.Pose.Position, node.Pose.Rotation);
        piece.shift = Vector3.Transform(node.Travel.Shift, Mesh.ModelToScene) / 1000;
        (piece.axis, piece.degrees) = (Vector3.Transform(node.Travel.Axis, Mesh.ModelToScene), -node.Travel.Degrees);
        onto.moving.Add(piece);
    }

    private static PartSocket MakeSocket(PartBlueprint.Point point, Transform on)
    {
        var socket = new SceneObject(point.Name, on).AddComponent<PartSocket>();
        socket.transform.SetLocalPose(point.Pose.Position, point.Pose.Rotation);
        if (point.Run != 0)
        {
            socket.end = new SceneObject("end", socket.transform).transform;
            socket.end.localPosition = new(0, 0, point.Run);
        }
        return socket;
    }

    private void AddGlass(PartBlueprint.Pane pane, Transform on, PartModel model)
    {
        var glass = new SceneObject(pane.Glass == Engine.Geometry.Glass.Clear ? "Glass" : "Lens", on).AddComponent<MeshRenderer>();
        glass.transform.SetLocalPose(pane.Pose.Position, pane.Pose.Rotation);
        (glass.mesh, glass.sharedMaterial, glass.castShadows) = (pane.Mesh, Glass, false);
        if (pane.Glass != Engine.Geometry.Glass.Clear) model.lens = glass;
        if (pane.Glass != Engine.Geometry.Glass.Scope || !working) return;
        glass.sceneObject.AddComponent<LensAlwaysUpright>();
        var cover = new SceneObject("Lens Cover", on).AddComponent<MeshRenderer>();
        cover.transform.SetLocalPose(pane.Pose.Position - new Vector3(0, 0, CoverOffset), pane.Pose.Rotation);
        (cover.mesh, cover.sharedMaterial, cover.castShadows) = (pane.Mesh, Dark, false);
        model.lensCover = cover.sceneObject;
    }

    private static void AddRoundsAndLights(PartModel onto, PartModel model)
    {
        MovingPiece[] rounds = [.. onto.moving.Where(piece => piece.move == Moves.Round)];
        if (rounds.Length > 0)
        {
            model.cartridges = onto.sceneObject.AddComponent<BulletChainController>();
            model.cartridges.bullets.AddRange(rounds.Select(round => round.sceneObject));
        }
        if (onto.Socket("light") is { } lamp) model.flashlight = Accessories.Flashlight(lamp.transform);
        if (onto.Socket("laser") is { } window) model.laser = Accessories.Laser(window.transform);
    }
}
