using Tolerance.Content.Sounds.Music;
using Tolerance.Content.Sounds.Synthesis;
using Tolerance.Engine;
using Tolerance.Engine.Audio;

namespace Tolerance.Content.Sounds;

/// <summary>
/// All of the game's sounds, as clips at "Sounds/name". The clips exist at once; their samples load in the background, in the order they are needed. Nothing is
/// synthesised when the game runs without audio.
/// </summary>
public sealed class SoundSet
{
    public const string Address = "Sounds";

    private readonly Dictionary<string, AudioClip> clips = [];
    private readonly SoundBank login, menu, interfaceSounds, handling;
    private string? cacheFolder;
    private volatile Surroundings surroundings = Surroundings.OpenRange;
    private bool loading;

    public SoundSet()
    {
        login = Bank("login", [new("loginSFX", [Themes.Login])]);
        interfaceSounds = Bank("interface", SoundList.Interface());
        menu = Bank("menu", [new("musicMenuSFX", [Themes.Menu])]);
        handling = Bank("handling", [.. SoundList.WeaponHandling(), .. SoundList.StepsAndImpacts()]);
        Shots(surroundings);
    }

    /// <summary>Registers the clips as assets.</summary>
    public void Register()
    {
        Assets.Register(Address, () => this);
        foreach (AudioClip clip in clips.Values) Assets.Register($"{Address}/{clip.name}", () => clip);
    }

    /// <summary>Starts filling the clips from the cache, synthesising what is missing or outdated.</summary>
    public Task Load(string? folder)
    {
        (cacheFolder, loading) = (folder, true);
        return Task.WhenAll(Jobs.Run(() =>
        {
            login.Load(folder);
            menu.Load(folder);
            Instruments.ClearCache();
        }), Jobs.Run(() =>
        {
            interfaceSounds.Load(folder);
            handling.Load(folder);
            LoadShots(surroundings);
        }));
    }

    /// <summary>Switches shots and explosions to the given environment's reverb.</summary>
    public Task Enter(Surroundings environment)
    {
        if (environment == surroundings) return Task.CompletedTask;
        surroundings = environment;
        return loading ? Jobs.Run(() => LoadShots(environment)) : Task.CompletedTask;
    }

    private void LoadShots(Surroundings environment) => Shots(environment).Load(cacheFolder, () => environment == surroundings);

    private SoundBank Shots(Surroundings environment) => Bank("shots-" + environment, SoundList.Shots(Reverb.Of(environment)));

    private SoundBank Bank(string name, IEnumerable<SoundList.Entry> entries) => new(name, [.. entries.Select(entry =>
    {
        if (!clips.TryGetValue(entry.Name, out AudioClip? clip))
            clips[entry.Name] = clip = new AudioClip(entry.Name, entry.Takes.Max(take => take.Seconds))
                { PitchSpread = entry.PitchSpread, FullVolumeDistance = entry.FullVolumeDistance };
        return (clip, entry.Takes);
    })]);
}
