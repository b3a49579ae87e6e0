using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The labels of the exploded gun. They step aside for each other, and a line leads to the part where one had to move away from it.</summary>
public sealed class PartLabels : Graphic
{
    private const float Gap = 8, LineWidth = 2, DotRadius = 5, EaseRate = 12;
    /// <summary>The places tried for a label: steps away from the part and to its sides, each a share of the label's size.</summary>
    private const int Rows = 10, Columns = 6;
    private const float RowStep = 0.5f, ColumnStep = 0.25f;
    /// <summary>
    /// What makes a place worse, in units of distance from the part. While the gun turns, a label stays where it is until another place is clearly better.
    /// </summary>
    private const float OverlapCost = 10000, CrossingCost = 120, CoverCost = 90, InwardsCost = 20, MoveCost = 24;

    [field: NotCloned] private TileList<GunPartFloatingUI> pool => field ??= new(GunPartFloatingUI.Address, transform);
    [NotCloned] private QuickBuildCollider[] colliders = [];
    [NotCloned] private Camera view = null!;
    /// <summary>Where the parts are seen, and where their labels belong.</summary>
    [NotCloned] private Rect[] parts = [], places = [];
    private bool placed, moving;

    /// <summary>One label for each category, the ones nearest to the barrel's line first.</summary>
    [field: NotCloned] public GunPartFloatingUI[] labels { get; private set; } = [];

    public void Show(ExplodedGun gun, Camera camera)
    {
        view = camera;
        colliders = [.. gun.colliders.OrderBy(collider => MathF.Abs(gun.PositionOf(collider.categoryIndex).Y - gun.bounds.Center.Y))];
        pool.Show(colliders, (label, collider) =>
        {
            label.Initialize(collider.categoryIndex, collider.category, camera);
            label.targetToFollow = collider.transform;
        });
        labels = [.. pool.Shown];
        (parts, places, placed) = (new Rect[labels.Length], new Rect[labels.Length], false);
    }

    protected override void LateUpdate()
    {
        if (colliders.Length == 0 || !colliders[0].IsAlive()) return;
        bool moved = false;
        float middle = 0;
        for (int i = 0; i < labels.Length; i++)
        {
            Rect part = PartOf(i);
            moved |= part != parts[i];
            places[i] = places[i] with { Min = places[i].Min + part.Center - parts[i].Center };
            parts[i] = part;
            middle += part.Center.Y / parts.Length;
        }
        // A label that has moved for nothing returns when the gun stands still.
        for (int i = 0; i < labels.Length && (moved || moving); i++) places[i] = BestPlace(i, middle, moved ? MoveCost : 0);
        moving = moved;
        float ease = placed ? 1 - MathF.Exp(-EaseRate * Time.deltaTime) : 1;
        for (int i = 0; i < labels.Length; i++) labels[i].offset = Vector2.Lerp(labels[i].offset, places[i].Center - parts[i].Center, ease);
        placed = true;
    }

    private Rect PartOf(int index)
    {
        Transform part = colliders[index].transform;
        Vector3 corner = Vector3.Transform(colliders[index].size with { Z = 0 } / 2, view.transform.rotation);
        Vector2 center = OnPage(part.position), half = Vector2.Abs(OnPage(part.position + corner) - center);
        return new(center - half, half * 2);
    }

    private Vector2 OnPage(Vector3 point) => Util.ConvertScreenSpaceToAnchoredPosition(rectTransform, point, view);

    private Rect BestPlace(int index, float middle, float moveCost)
    {
        Vector2 size = labels[index].rect.size;
        Rect part = parts[index], best = default;
        float least = float.MaxValue, outwards = part.Center.Y < middle ? -1 : 1;
        for (int side = -1; side <= 1; side += 2)
            for (int row = 0; row < Rows; row++)
                for (int column = -Columns; column <= Columns; column++)
                {
                    var offset = new Vector2(column * ColumnStep * size.X, side * ((part.Height + size.Y) / 2 + Gap + row * RowStep * size.Y));
                    var place = new Rect(part.Center + offset - size / 2, size);
                    float cost = offset.Length() - part.Height / 2 + (side == outwards ? 0 : InwardsCost);
                    if (Vector2.Distance(offset, places[index].Center - part.Center) > Gap) cost += moveCost;
                    if (cost < least) cost += CostOf(index, place);
                    if (cost < least) (least, best) = (cost, place);
                }
        return best;
    }

    /// <summary>What a place costs for what is in its way.</summary>
    private float CostOf(int index, Rect place)
    {
        Vector2 part = parts[index].Center;
        float cost = Overlap(place, rectTransform.rect) < 0.99f ? OverlapCost / 2 : 0;
        for (int i = 0; i < parts.Length; i++)
        {
            if (i != index) cost += Overlap(place, parts[i]) * CoverCost;
            if (i >= index) continue;
            if (Overlap(new(place.Min - new Vector2(Gap), place.Size + new Vector2(Gap * 2)), places[i]) > 0) cost += OverlapCost;
            if (Crosses(part, place.Center, places[i]) || Crosses(parts[i].Center, places[i].Center, place)) cost += CrossingCost;
        }
        return cost;
    }

    /// <summary>The share of a rectangle that another one covers.</summary>
    private static float Overlap(Rect rect, Rect other)
    {
        Vector2 common = Vector2.Max(Vector2.Min(rect.Max, other.Max) - Vector2.Max(rect.Min, other.Min), Vector2.Zero);
        return common.X * common.Y / (rect.Width * rect.Height);
    }

    private static bool Crosses(Vector2 from, Vector2 to, Rect rect)
    {
        Vector2 low = (rect.Min - from) / (to - from), high = (rect.Max - from) / (to - from), enter = Vector2.Min(low, high), leave = Vector2.Max(low, high);
        return MathF.Max(0, MathF.Max(enter.X, enter.Y)) < MathF.Min(1, MathF.Min(leave.X, leave.Y));
    }

    protected override void Draw(UIPainter painter)
    {
        for (int i = 0; i < labels.Length; i++)
        {
            Vector2 from = labels[i].point, offset = labels[i].offset, apart = Vector2.Abs(offset), half = labels[i].rect.size / 2;
            if (apart.X <= half.X + parts[i].Width / 2 && apart.Y <= half.Y + parts[i].Height / 2 + Gap * 2) continue;
            // From the part's middle to the label's border.
            Vector2 to = from + offset * (1 - MathF.Min(half.X / apart.X, half.Y / apart.Y)), along = Vector2.Normalize(offset) * (LineWidth / 2);
            var across = new Vector2(-along.Y, along.X);
            painter.Polygon([from + across, to + across, to - across, from - across], color);
            Vector2 right = new(DotRadius, 0), up = new(0, DotRadius);
            painter.Polygon([from + up, from + right, from - up, from - right], color);
        }
    }
}
