/*
 * Gathers layer, tag and legacy input names as constants, and registers the layers with the
 * engine. Registration happens in LNC's static constructor, which names the missing layers and
 * then builds the mask without the player. Reading a constant such as LNC.Player does not run that
 * constructor, because the compiler copies the value into the caller. Code that needs the layers
 * registered must therefore call EnsureRegistered or use a static field first.
 */
namespace VantorFPSRuntime.CoreModules
{
    /// <summary>Names of the framework's layers.</summary>
    public static class LNC
    {
        public const string Player = "Player", Weapon = "Weapon", AI = "AI", AIFriendly = "AI Friendly", AIEnemy = "AI Enemy", RemoteBody = "Remote Body";

        static LNC()
        {
            // A layer that already exists keeps its index; only a missing one takes the slot given
            // by its place in the list.
            for (int i = 0; i < AllLayers.Length; i++) if (Layers.Find(AllLayers[i]) < 0) Layers.Name(FirstIndex + i, AllLayers[i]);
            // Must follow the loop, since Find returns a negative number for an unknown name. With
            // Player at 21, the mask has every bit set except bit 21.
            IgnorePlayer = ~(1 << Layers.Find(Player));
        }

        /// <summary>Forces the static constructor to register the layer names.</summary>
        public static void EnsureRegistered() { }

        private const int FirstIndex = 21;
        /// <summary>
        /// Must stay above LayersWithIndex, because static fields are initialised in textual order.
        /// The order also sets the slots, from Player at 21 to Remote Body at 26.
        /// </summary>
        public static readonly string[] AllLayers = [Player, Weapon, AI, AIFriendly, AIEnemy, RemoteBody];
        /// <summary>
        /// Labels are built from the list position, for example "AI: 23".
        /// </summary>
        public static readonly string[] LayersWithIndex = [.. AllLayers.Select((layer, i) => LayerIndex(FirstIndex + i, layer))];
        /// <summary>Every layer but the player's.</summary>
        public static readonly int IgnorePlayer;

        public static string LayerIndex(int index, string layer) => $"{layer}: {index}";
    }

    /// <summary>Names of the framework's tags.</summary>
    public static class TNC
    {
        public const string Player = "Player", Weapon = "Weapon", Camera = "FPCamera", CameraLayer = "FPWeaponLayer", AI = "AI", Terrain = "Terrain";
        /// <summary>The tag of all projectiles.</summary>
        public const string Bullet = "Bullet";
        public static readonly string[] AllTags = [Player, Weapon, Camera, CameraLayer, AI, Terrain];
    }
}

namespace VantorFPSRuntime.CoreModules.InputSystem
{
    /// <summary>Names of the legacy input axes and buttons.</summary>
    public static class INC
    {
        public const string CharVertical = "Character Vertical", CharHorizontal = "Character Horizontal", CamVertical = "Camera Vertical",
            CamHorizontal = "Camera Horizontal", MouseWheel = "Mouse ScrollWheel", Sprint = "Sprint", LightWalk = "Light Walk", Jump = "Jump",
            Crouch = "Crouch", Attack = "Fire", ChangeFireMode = "Change Fire Mode", Zoom = "Zoom", Reload = "Reload", Grab = "Grab", Drop = "Drop",
            LeftTilt = "Left Tilt", RightTilt = "Right Tilt";

        /// <summary>
        /// Axes and Buttons divide the constants above between them without overlap, so a new name
        /// has to be added to one by hand.
        /// </summary>
        public static readonly string[] Axes = [CharVertical, CharHorizontal, CamVertical, CamHorizontal, MouseWheel];
        public static readonly string[] Buttons =
            [Crouch, Sprint, Attack, Reload, Zoom, Grab, ChangeFireMode, LightWalk, Jump, Drop, LeftTilt, RightTilt];
    }
}
