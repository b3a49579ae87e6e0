using System.Diagnostics;
using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>One choice in a category, with the code that draws it.</summary>
public sealed record Variant(string Name, Action<Part> Draw);

/// <summary>A kind of part: where it attaches (a socket that another chosen part offers) and what can be fitted.</summary>
/// <param name="Socket">Empty for the part that carries all others.</param>
/// <param name="Optional">Nothing may be fitted here.</param>
public sealed record Category(string Name, string Socket, bool Optional, params Variant[] Variants);

/// <summary>A fitted part and the place of its pivot in gun space.</summary>
public sealed record Fitted(string Category, Part Part, Vector3 Pivot);

/// <summary>A gun: categories in order of assembly. Parts are built once, when first chosen.</summary>
public sealed class GunKit(string name, params Category[] categories)
{
    private readonly Dictionary<(string, int, bool), Part> _built = [];

    public string Name { get; } = name;
    public IReadOnlyList<Category> Categories { get; } = categories;

    /// <summary>Puts the chosen variants together; a missing or negative choice leaves an optional category empty.</summary>
    public List<Fitted> Assemble(IReadOnlyDictionary<string, int> choice, bool coarse = false)
    {
        var fitted = new List<Fitted>();
        var sockets = new Dictionary<string, Vector3> { [""] = Vector3.Zero };
        foreach (var category in Categories)
        {
            var index = Index(category);
            if (index < 0 || !sockets.TryGetValue(category.Socket, out var pivot)) continue;
            var part = Build(category, index, coarse);
            fitted.Add(new(category.Name, part, pivot));
            foreach (var (socket, at) in part.Sockets) sockets[socket] = pivot + at;
        }
        return fitted;

        int Index(Category category) =>
            Math.Min(choice.GetValueOrDefault(category.Name, category.Optional ? -1 : 0), category.Variants.Length - 1);
    }

    private Part Build(Category category, int index, bool coarse)
    {
        if (_built.TryGetValue((category.Name, index, coarse), out var part)) return part;
        part = new Part(category.Variants[index].Name);
        var clock = Stopwatch.StartNew();
        Detail.Coarse = coarse;
        category.Variants[index].Draw(part);
        Detail.Coarse = false;
        part.BuildMilliseconds = clock.Elapsed.TotalMilliseconds;
        return _built[(category.Name, index, coarse)] = part;
    }
}
