/*
 * Holds recoil and spread sequences and picks the entry for the next shot. FetchRecoil and
 * FetchSpread pass their own array and iteration mode to Fetch, which moves the caller's index and
 * returns the entry found there. The pattern stores no position itself, so several callers can
 * share one pattern, each with its own index. RecoilMapping assigns a pattern to a controller
 * state through RecoilDictionary.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime
{
    /// <summary>Recoil and spread sequences, one entry per shot. The weapon holds the indices.</summary>
    public class RecoilPattern
    {
        public enum Iteration
        {
            /// <summary>Advances, then stays on the last entry.</summary>
            Pass,
            /// <summary>Advances and wraps around.</summary>
            Loop,
            /// <summary>
            /// The previous index isn't consulted, so the same entry may come twice in a row.
            /// </summary>
            Random,
        }

        /// <summary>Spread angles on each axis: (min, max).</summary>
        public readonly record struct BulletSpread(Vector2 xAxis, Vector2 yAxis) { public static readonly BulletSpread zero = default; }

        public Iteration recoilIteration = Iteration.Loop;
        /// <summary>Seconds per kick.</summary>
        public float recoilDuration = 0.07f;
        public Vector2[] recoil = [];
        public Iteration spreadIteration = Iteration.Pass;
        public BulletSpread[] spread = [];
        public BounceShake.Settings shakeSettings = new();
        public float hipFireCamShakeStrength, adsCamShakeStrength;

        /// <summary>Advances the index and returns that kick.</summary>
        public Vector2 FetchRecoil(ref int index) => Fetch(recoil, recoilIteration, ref index);
        public BulletSpread FetchSpread(ref int index) => Fetch(spread, spreadIteration, ref index);

        private static T Fetch<T>(T[]? sequence, Iteration iteration, ref int index) where T : struct
        {
            // A null or empty sequence gives a zero value and leaves the index as it was. This
            // also keeps the modulo below from dividing by zero.
            if (sequence is not { Length: > 0 }) return default;
            // The index moves before the read, so a caller has to start at -1 to get entry 0
            // first. From there, three entries give 0, 1, 2, 2 with Pass and 0, 1, 2, 0 with Loop.
            index = iteration switch
            {
                Iteration.Pass => Math.Clamp(index + 1, 0, sequence.Length - 1),
                Iteration.Loop => (index + 1) % sequence.Length,
                _ => Rng.Range(0, sequence.Length),
            };
            return sequence[index];
        }
    }
}

namespace VantorFPSRuntime.WeaponModules
{
    public class RecoilDictionary : SerializableDictionary<ControllerState, RecoilPattern>
    {
        /// <summary>
        /// Backing arrays that the base class reaches through the four overrides below.
        /// </summary>
        private ControllerState[]? keys;
        private RecoilPattern[]? values;
        protected override ControllerState[]? GetKeys() => keys;
        protected override RecoilPattern[]? GetValues() => values;
        protected override void SetKeys(ControllerState[]? keys) => this.keys = keys;
        protected override void SetValues(RecoilPattern[]? values) => this.values = values;
    }

    /// <summary>A gun's recoil pattern for each controller state.</summary>
    public class RecoilMapping : ScriptableMappingDictionary<RecoilDictionary, ControllerState, RecoilPattern>;
}
