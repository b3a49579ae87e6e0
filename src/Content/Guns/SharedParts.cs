using System.Collections.Concurrent;
using Tolerance.Content.Guns.Shared;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>Parts that fit several guns. Each is built once and cached for all of them.</summary>
public static class SharedParts
{
    internal static readonly IReadOnlyDictionary<string, Action<Part>> Builders = new[]
    {
        RedDots.All, Scopes.All, PistolSights.All, IronSights.All, Muzzles.All, PistolMuzzles.All, Grips.All, Stocks.All, Triggers.All, RailParts.All,
        Foregrips.All,
    }.SelectMany(all => all).ToDictionary();

    private static readonly ConcurrentDictionary<(string, bool), Part> Built = [];

    internal static Part Get(string id, bool coarse) => Built.GetOrAdd((id, coarse), _ => Detail.Draw(id, Builders[id], coarse));
}
