namespace Tolerance;

/// <summary>Channel names of a gun's moving pieces. Each comment describes the pose at value 1.</summary>
public static class Moves
{
    public const string
        Trigger = "Trigger",                 // squeezed
        Hammer = "Hammer",                   // modelled cocked; 1 = struck. A revolver's is modelled down; 1 = cocked
        Slide = "Slide",                     // pistol slide, all the way back
        Barrel = "Barrel",                   // a barrel that follows its slide for the first millimetres
        Bolt = "Bolt",                       // bolt or carrier, all the way back
        BoltHandle = "BoltHandle",           // turning handle, unlocked
        ChargingHandle = "ChargingHandle",   // pulled back
        Selector = "Selector",               // from safe to the last firing position
        Catch = "Catch",                     // slide stop or bolt catch, holding open
        DustCover = "DustCover",             // modelled open; 1 = shut
        Magazine = "Magazine",               // out of its well
        MagazineRelease = "MagazineRelease", // pressed
        FeedCover = "FeedCover",             // opened
        Pump = "Pump",                       // all the way back
        Lever = "Lever",                     // swung open
        Crane = "Crane",                     // cylinder swung out
        Cylinder = "Cylinder",               // rotated by one chamber
        Ejector = "Ejector",                 // pushed
        Round = "Round",                     // a visible cartridge; the next to be fired comes first
        Load = "Load",                       // a cartridge inside the gun; 1 = outside, ready to load
        SightFold = "SightFold",             // folded down
        Zoom = "Zoom",                       // ring of a variable scope, at max zoom
        Magnifier = "Magnifier",             // swung in behind the sight
        Bipod = "Bipod",                     // modelled deployed; 1 = folded forward
        LauncherTube = "LauncherTube",       // open to load
        LauncherTrigger = "LauncherTrigger", // squeezed
        Stock = "Stock",                     // folded or pushed in
        String = "String";                   // modelled drawn; 1 = released
}
