/*
 * Covers small core types: animator names, ranged floats, events and callbacks bound by name, and
 * trigger receivers. The nested components are the targets of those bindings; their methods record
 * what reached them in a string or a list, which the test compares with the expected text. Lookups
 * that find nothing are tested too, and must leave the record untouched instead of throwing.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;
using Parameter = VantorFPSRuntime.CoreModules.ValueTypes.CustomEvent.Parameter;

namespace Tolerance.Framework.Tests;

public class ValueTypeTests
{
    [Fact]
    public void Animator_names_are_equal_by_their_hash()
    {
        AnimatorState state = "Fire";
        Assert.Equal((0, 0.1f, Animator.StringToHash("Fire")), (state.GetLayer(), state.GetFixedTime(), (int)state));
        // The other two arguments differ from the defaults of 0 and 0.1, yet the states are equal,
        // so only the name's hash decides.
        Assert.True(state == new AnimatorState("Fire", 3, 1));
        Assert.True(state.Equals("Fire"));
        AnimatorParameter known = "Speed", lazy = default;
        lazy.SetName("Speed");
        Assert.True(known == lazy);
        // A default parameter differs from none, so comparing with none doesn't detect one that
        // was never given a name.
        Assert.False(AnimatorParameter.none == default);
    }

    [Fact]
    public void A_ranged_float_keeps_each_end_within_its_limit()
    {
        // Without explicit limits, they lie one beyond the given ends: 0 and 10 give -1 and 11,
        // which is where -5 and 15 are held below.
        var range = new RangedFloat(0, 10);
        range.SetMin(-5);
        range.SetMax(15);
        Assert.Equal((-1f, 11f), (range.min, range.max));
        // The minimum isn't held by the maximum: 20 is accepted although the maximum stands at 11.
        range.SetMin(20);
        Assert.Equal(20, range.min);
        // The upper limits are 9 and 3 here, so limits don't take part in equality.
        Assert.Equal(new RangedFloat(1, 2, 0, 9), new RangedFloat(1, 2));
        Assert.Equal("Min: 1, Max: 2, Min Limit: 0, Max Limit: 3", new RangedFloat(1, 2).ToString());
    }

    private class Lamp : Component
    {
        public string Told = "";
        public void Glow(float power) => Told = $"glow {power}";
        public void Name(string name) => Told = name;
    }
    /// <summary>
    /// Hides Name instead of overriding it, so a search by name and argument type meets two
    /// candidates on a Torch.
    /// </summary>
    private sealed class Torch : Lamp { public new void Name(string name) => Told = "torch " + name; }

    /// <summary>
    /// The type name may be the component's own class or its base, as Lamp shows for a Torch. Stove
    /// matches no component, so the call does nothing.
    /// </summary>
    [Theory]
    [InlineData("Torch", "Glow", 2f, "glow 2")]
    [InlineData("Lamp", "Glow", 2f, "glow 2")]
    [InlineData("Torch", "Name", "x", "x")] // declared twice: the base declaration wins
    [InlineData("Torch", "Glow", 2, "")] // an integer is no float
    [InlineData("Stove", "Glow", 2f, "")]
    public void A_custom_event_finds_its_method(string type, string function, object argument, string told)
    {
        using var game = new HeadlessGame();
        var torch = new SceneObject().AddComponent<Torch>();
        var parameter = new Parameter();
        // No parameter type is set for a float, because a new Parameter already starts out as one.
        if (argument is float number) parameter.SetFloatParameter(number);
        if (argument is int whole) { parameter.SetParameterType(Parameter.ParameterType.Integer); parameter.SetIntegerParameter(whole); }
        if (argument is string text) { parameter.SetParameterType(Parameter.ParameterType.String); parameter.SetStringParameter(text); }
        var call = new CustomEvent(type, function, parameter);
        call.Initialize(torch);
        call.Invoke();
        Assert.Equal(told, torch.Told);
    }

    private sealed class Source : Component
    {
        public event Action? Plain;
        /// <summary>
        /// The argument types have nothing in common with the listener's string, so the binding has
        /// to drop them and pass its own argument.
        /// </summary>
        public event Action<Vector3, int>? Full;
        private event Action? Hidden;
        /// <summary>
        /// This order, Plain, Full, Hidden, fixes the order of the entries the test expects.
        /// </summary>
        public void RaiseAll() { Plain?.Invoke(); Full?.Invoke(default, 1); Hidden?.Invoke(); }
    }
    private sealed class Listener : Component
    {
        public readonly List<string> Heard = [];
        public void Hear(string what) => Heard.Add(what);
        public void Hear() => Heard.Add("-");
    }

    [Fact]
    public void Callbacks_are_bound_to_events_by_name_whatever_their_arguments()
    {
        using var game = new HeadlessGame();
        var source = new SceneObject().AddComponent<Source>();
        var listener = new SceneObject().AddComponent<Listener>();
        var bound = new CallbackEvent<string>();
        bound.RegisterCallback(listener.Hear); // no target yet
        bound.SetTarget(source);
        bound.SetEventName("Full");
        bound.SetArg("before");
        bound.RegisterCallback(listener.Hear);
        // The argument is read when the event is raised, not when the callback is registered, so
        // Full reports "now".
        bound.SetArg("now");
        // The binding without an argument also reaches the private event, while "None" matches
        // nothing and is skipped silently.
        foreach (string name in new[] { "Plain", "Hidden", "None" })
        {
            var plain = new CallbackEvent();
            plain.SetTarget(source);
            plain.SetEventName(name);
            plain.RegisterCallback(listener.Hear);
        }
        bound.SetEventName("Hidden");
        bound.RegisterCallback(listener.Hear); // with an argument it finds public events only
        source.RaiseAll();
        Assert.Equal(["-", "now", "-"], listener.Heard);
        // A destroyed listener must not be called any more, so the second raise leaves the count
        // at 3.
        SceneObject.Destroy(listener.sceneObject);
        source.RaiseAll();
        Assert.Equal(3, listener.Heard.Count);
    }

    [Fact]
    public void Trigger_receivers_report_entries_only_while_enabled()
    {
        using var game = new HeadlessGame();
        var zone = new SceneObject("Zone");
        zone.AddComponent<BoxCollider>().isTrigger = true;
        var receiver = zone.AddComponent<TriggerEventReceiver>();
        receiver.Observe(false);
        var came = new List<string>();
        receiver.RegisterEnterEvent(who => came.Add(who.name));
        Visit("First");
        receiver.enabled = false;
        Visit("Second");
        Assert.Equal(["First"], came);

        // Places a body in the zone without gravity, so that it stays there, and gives physics 0.1
        // s to notice it. The extra frame after Destroy completes the removal before the next
        // visitor comes.
        void Visit(string name)
        {
            var visitor = new SceneObject(name);
            visitor.AddComponent<SphereCollider>();
            visitor.AddComponent<Rigidbody>().useGravity = false;
            game.Advance(0.1f);
            SceneObject.Destroy(visitor);
            game.Frame();
        }
    }
}
