namespace Tolerance;

/// <summary>What the moving pieces are called on every gun, and what the end of their way is.</summary>
public static class Moves
{
    public const string
        Trigger = "Trigger",                 // squeezed
        Hammer = "Hammer",                   // drawn cocked; 1 = struck. A revolver's is drawn down; 1 = cocked
        Slide = "Slide",                     // pistol slide, all the way back
        Barrel = "Barrel",                   // a barrel that follows its slide for the first millimetres
        Bolt = "Bolt",                       // bolt or carrier, all the way back
        BoltHandle = "BoltHandle",           // turning handle, unlocked
        ChargingHandle = "ChargingHandle",   // pulled back
        Selector = "Selector",               // from safe to the last firing position
        Catch = "Catch",                     // slide stop or bolt catch, holding open
        DustCover = "DustCover",             // drawn open; 1 = shut
        Magazine = "Magazine",               // out of its well
        MagazineRelease = "MagazineRelease", // pressed
        FeedCover = "FeedCover",             // opened
        Pump = "Pump",                       // all the way back
        Lever = "Lever",                     // swung open
        Crane = "Crane",                     // cylinder swung out
        Cylinder = "Cylinder",               // one chamber on
        Ejector = "Ejector",                 // pushed
        Round = "Round",                     // a cartridge in sight; the next to be fired comes first
        Load = "Load",                       // a cartridge inside the gun; 1 = in the hand that loads it
        SightFold = "SightFold",             // folded down
        Zoom = "Zoom",                       // ring of a variable scope, at its strongest
        Magnifier = "Magnifier",             // swung in behind the sight
        Bipod = "Bipod",                     // drawn standing; 1 = folded forward
        LauncherTube = "LauncherTube",       // open to load
        LauncherTrigger = "LauncherTrigger", // squeezed
        Stock = "Stock",                     // folded or pushed in
        String = "String";                   // drawn tight; 1 = let go
}
