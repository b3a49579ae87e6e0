/*
 * Checks how the serializable collections turn into arrays and back, and how the mapping
 * containers look up their keys. The storage tests call OnBeforeSerialize, which fills the arrays,
 * and then OnAfterDeserialize, which rebuilds the live collection from them. Words keeps those
 * arrays in public fields, so that a test can read them or put damaged ones in, while Surfaces
 * stores nothing and serves lookups in memory. Only the test that copies a Bag creates a
 * HeadlessGame.
 */
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class CollectionTests
{
    private sealed class Words : SerializableDictionary<string, int>
    {
        public string[]? keys;
        public int[]? values;
        public Words() { }
        public Words(IEqualityComparer<string> comparer) : base(comparer) { }
        protected override string[]? GetKeys() => keys;
        protected override int[]? GetValues() => values;
        protected override void SetKeys(string[]? keys) => this.keys = keys;
        protected override void SetValues(int[]? values) => this.values = values;
    }

    [Fact]
    public void A_dictionary_is_stored_as_two_arrays()
    {
        var words = new Words(StringComparer.OrdinalIgnoreCase) { { "A", 1 }, { "B", 2 }, { "C", 3 } };
        words.OnBeforeSerialize();
        Assert.Equal(["A", "B", "C"], words.keys!);
        Assert.Equal([1, 2, 3], words.values!);
        // With the live entries gone, what is found after loading can only have come from the two
        // arrays.
        words.Clear();
        words.OnAfterDeserialize();
        Assert.Equal((3, 2), (words.Count, words["b"])); // the comparer is kept
        // Loading also lets go of the arrays, so a second load would have nothing to read.
        Assert.Null(words.keys);
        Assert.Throws<KeyNotFoundException>(() => words["D"]);
    }

    /// <summary>
    /// In the last case two keys meet one value. Unequal lengths reject the whole load, so even the
    /// pair "A", 1 is dropped.
    /// </summary>
    [Theory]
    [InlineData(new[] { "A", "B", "A" }, new[] { 1, 2, 3 }, new[] { 1, 2 })] // the first duplicate wins
    [InlineData(new[] { "A", null, "B" }, new[] { 1, 2, 3 }, new[] { 1, 3 })] // a null key drops only its own entry
    [InlineData(new[] { "A", "B" }, new[] { 1 }, new int[0])]
    public void Corrupt_arrays_load_their_valid_entries(string?[] keys, int[] values, int[] loaded)
    {
        var words = new Words { keys = keys!, values = values };
        words.OnAfterDeserialize();
        Assert.Equal(loaded, words.Values);
    }

    [Fact]
    public void Deserialising_keeps_the_order_but_reverses_a_stack()
    {
        var stack = new SerializableStack<int>([1, 2, 3]);
        var queue = new SerializableQueue<int>([1, 2, 3]);
        var list = new SerializableLinkedList<int>([1, 2, 3]);
        var set = new SerializableHashSet<string>(["x", "y"], StringComparer.OrdinalIgnoreCase);
        foreach (IStorable stored in new IStorable[] { stack, queue, list, set }) { stored.OnBeforeSerialize(); stored.OnAfterDeserialize(); }
        // A stack filled with 1, 2, 3 enumerates as 3, 2, 1. Saving in that order and pushing it
        // back turns it round, hence 1, 2, 3 here.
        Assert.Equal([1, 2, 3], stack);
        Assert.Equal([1, 2, 3], queue);
        Assert.Equal([1, 2, 3], list);
        Assert.DoesNotContain("X", (IEnumerable<string>)set); // a set loses its comparer
    }

    private sealed class Bag : Component { public CustomDatas datas = new(); public SerializableHashSet<string> names = new(); }

    [Fact]
    public void Copies_of_an_object_have_collections_of_their_own()
    {
        using var game = new HeadlessGame();
        var bag = new SceneObject().AddComponent<Bag>();
        bag.datas.Add("ammo", new CustomValue { numberValue = 5 });
        bag.names.Add("first");
        Bag copy = SceneObject.Instantiate(bag);
        // Changing the value inside the copy's entry, not replacing the entry, proves that the
        // CustomValue itself was copied: the first bag still reads 5.
        copy.datas["ammo"].numberValue = 7;
        copy.names.Add("second");
        Assert.Equal((5f, 1, 2), (bag.datas["ammo"].numberValue, bag.names.Count, copy.names.Count));
    }

    private sealed class Surfaces : SerializableDictionary<object, string>
    {
        protected override object[]? GetKeys() => null;
        protected override string[]? GetValues() => null;
        protected override void SetKeys(object[]? keys) { }
        protected override void SetValues(string[]? values) { }
    }

    [Fact]
    public void Mappings_find_keys_by_equality_or_by_their_text()
    {
        var mapping = new ScriptableMappingDictionary<Surfaces, object, string>();
        Assert.Throws<ArgumentOutOfRangeException>(() => mapping.CustomGetValue(null!));
        // Two distinct objects share the name "Wood", so they differ by equality but agree in
        // their text.
        PhysicsMaterial wood = new("Wood"), copy = new("Wood"), glass = new("Glass");
        Assert.True(mapping.Add(wood, "hole"));
        Assert.False(mapping.Add(wood, "other"));
        mapping.SetValue(new PhysicsMaterial("Metal"), "spark");
        // ContainsKey accepts the match by text, whereas TryGetValue below wants an equal key and
        // misses.
        Assert.True(mapping.ContainsKey(copy));
        Assert.False(mapping.TryGetValue(copy, out _));
        // Glass matches no entry by either rule and still gets "hole", the value added first, and
        // not "spark".
        Assert.Equal(("hole", "hole"), (mapping.CustomGetValue(copy), mapping.CustomGetValue(glass)));
        Assert.False(mapping.ContainsKey(null));

        var recoil = new RecoilMapping();
        recoil.Add(ControllerState.Walking | ControllerState.Zooming, new());
        Assert.True(recoil.TryGetValue(ControllerState.Walking | ControllerState.Zooming, out _));
        // Flags are compared as a whole: a key of Walking and Zooming does not answer for Walking
        // alone.
        Assert.False(recoil.TryGetValue(ControllerState.Walking, out _));
        Assert.Throws<KeyNotFoundException>(() => recoil.GetValue(ControllerState.Simulator));

        var array = new ScriptableMappingArray<int>();
        Assert.Equal(0, array.GetMappingLength());
        array.SetMappingValues([1, 2, 3]);
        // Both numbers lie past the end of three elements, so the write is dropped and the array
        // doesn't grow. Reading index 3 gives the default 0, while a negative index throws.
        array.SetMappingValue(5, 9);
        Assert.Equal((0, 3), (array.GetMappingValue(3), array.GetMappingLength()));
        Assert.Throws<IndexOutOfRangeException>(() => array.GetMappingValue(-1));
    }
}
