using System.Collections.Concurrent;
using System.Numerics;
using Tolerance.Desktop;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;
using Tolerance.Showroom;
using static Tolerance.Playthrough.ScriptWords;

namespace Tolerance.Playthrough;

/// <summary>
/// Plays the game line by line, as a player would. Game time runs as fast as the machine can reckon it. The save folder is new for each
/// script, so every script begins as a first start.
/// </summary>
public sealed partial class ScriptPlayer : IDisposable
{
    private const float Patience = 20; // seconds of game time until a wait fails

    private readonly GameWindow? window;
    private readonly string folder;
    private readonly ScriptedInput input = new();
    private readonly ConcurrentQueue<string> errors = [], said = []; // any thread may report something
    private readonly StartOptions options;

    private readonly int dice;
    /// <summary>The same line exactly twice in a row is a double click or double press; a longer run is deliberate paging.</summary>
    private bool again;

    public ScriptPlayer(GameWindow? window, string folder, int width, int height, int dice)
    {
        (this.window, this.folder, this.dice) = (window, folder, dice);
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(folder);
        // The characters' clothes are the same in every script and slow to generate, so all scripts share one mesh cache.
        string meshes = Directory.CreateDirectory(Path.Combine(folder, "..", "meshes")).FullName;
        Directory.CreateDirectory(Path.Combine(folder, "saved"));
        Directory.CreateSymbolicLink(Path.Combine(folder, "saved", "meshes"), meshes);
        options = new StartOptions { Width = width, Height = height, SizeIsGiven = true, Console = true, Folder = Path.Combine(folder, "saved"), Seed = 1 };
        Log.InfoEnabled = true;
        Links.Opener = static _ => { };
        Log.Written += Remember;
        Playback.Started += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Remember;
        Playback.Started -= Hear;
    }

    private readonly List<string> heard = [];
    private void Hear(AudioClip clip) => heard.Add(clip.name);
    private void Remember(LogLevel level, string text)
    {
        said.Enqueue($"[{level}] {text}");
        if (level == LogLevel.Error) errors.Enqueue(text);
    }

    public bool Play(string script)
    {
        string[] lines = [.. ForEachGun(File.ReadAllLines(script))];
        var repeated = new Dictionary<int, int>();
        StartGame(options);
        for (int number = 0; number < lines.Length; number++)
        {
            string line = lines[number].Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            // repeat TIMES LINES: the lines above once more, so many times.
            if (Words(line) is ["repeat", var times, var above])
            {
                int done = repeated.GetValueOrDefault(number);
                repeated[number] = done + 1;
                if (done < Count(times)) number -= Count(above) + 1;
                continue;
            }
            again = Repeats(-1) && !Repeats(-2) && !Repeats(1);
            string? problem;
            try { problem = Carry(Words(line)); }
            catch (Exception e) { problem = e.ToString(); }
            problem ??= Reported();
            if (problem is null) continue;
            Console.WriteLine($"{script}:{number + 1}: {line}\n  {problem}");
            Picture("failed");
            File.WriteAllText(Path.Combine(folder, "failed.txt"), Seen());
            File.WriteAllLines(Path.Combine(folder, "log.txt"), said);
            RunningGame.End();
            return false;

            bool Repeats(int offset) => lines.ElementAtOrDefault(number + offset)?.Trim() == line;
        }
        RunningGame.End();
        string? last = Reported();
        Console.WriteLine($"{script}: {last ?? "passed"}");
        return last is null;
    }

    /// <summary>"each gun" has the lines down to "end" played for all of them, with GUN as its name.</summary>
    private static IEnumerable<string> ForEachGun(string[] lines)
    {
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].Trim() != "each gun") { yield return lines[i]; continue; }
            int end = Array.FindIndex(lines, i, static line => line.Trim() == "end");
            foreach (GunID gun in GameTables.GunIds)
                foreach (string line in lines[(i + 1)..end]) yield return line.Replace("GUN", gun.ToString());
            i = end;
        }
    }

    private string? Reported() => errors.TryPeek(out string? error) ? "The game reported an error: " + error : null;

    /// <returns>What went wrong, or null.</returns>
    private string? Carry(List<string> words)
    {
        string first = words.ElementAtOrDefault(1) ?? "";
        switch (words[0])
        {
            case "wait" when TryTime(first, out TimeSpan time): Advance((float)time.TotalSeconds); return null;
            // wait "Defeat" 90: with seconds behind it for what takes longer than a page.
            case "wait": return Until(() => Shown(first), words.Count > 2 ? Number(words[2]) : Patience) ? null : $"\"{first}\" did not appear";
            case "gone": return Until(() => !Shown(first)) ? null : $"\"{first}\" did not go away";
            case "expect": return Shown(first) ? null : $"\"{first}\" is not to be seen";
            case "refute": return !Shown(first) ? null : $"\"{first}\" is to be seen";
            case "tap" when TryPixels(first, out Vector2 at): input.Tap(at); Advance(0.1f); return null;
            case "tap":
                if (!Until(() => input.Tap(first, again))) return $"\"{first}\" can't be touched";
                Advance(0.1f);
                return null;
            case "drag": input.Drag(Point(words[1]), Point(words[2])); Advance(0.3f); return null;
            case "press": input.Press(Point(first), Button(words)); Advance(0.1f); return null;
            case "lift": input.Release(Point(first), Button(words)); Advance(0.1f); return null;
            case "point": input.MoveTo(Point(words[1])); Advance(0.1f); return null;
            case "wheel": input.Wheel(Point(words[1]), Number(words[2])); Advance(0.2f); return null;
            case "key": input.Key(Enum.Parse<KeyCode>(first, ignoreCase: true), again); Advance(0.1f); return null;
            case "hold": input.KeyDown(Enum.Parse<KeyCode>(first, ignoreCase: true)); return null;
            case "release": input.KeyUp(Enum.Parse<KeyCode>(first, ignoreCase: true)); return null;
            case "type": input.Type(first); Advance(0.1f); return null;
            case "advance" when TryTime(first, out TimeSpan days): Clock.Move(days); Advance(0.1f); return null;
            case "focus": Input.Feed(new(first == "off" ? RawInputKind.Blur : RawInputKind.Focus, 0)); Advance(0.1f); return null;
            case "fault": return PlanFault(first, words.ElementAtOrDefault(2) ?? "*");
            case "give": Give(first, Count(words[2])); Advance(0.3f); return null;
            case "size":
                string[] size = first.Split('x');
                Resize(Count(size[0]), Count(size[1]));
                return null;
            case "guided" when first == "no":
                MainMenuManager.instance.ForgetGuide();
                PlayFabManager.instance.CheckForEventUnlock(false);
                Advance(0.1f);
                return null;
            case "racks": RichRacks.Hang(); return first == "saved" ? SaveFirstRack() : null;
            case "bench": return Bench(first);
            case "keep": kept = WorkshopManager.instance.activeGun!.build; return null;
            case "hangs": return Hangs(Count(first) - 1);
            case "unlocked": GameManager.instance.debugMode = true; return null;
            // damage video: as after a crash while that settings file was being written. damage video 75.0 0.0: one value is replaced.
            case "damage":
                string file = Directory.GetFiles(options.Folder, first + ".txt", SearchOption.AllDirectories).Single(), sound = File.ReadAllText(file);
                File.WriteAllText(file, words.Count > 2 ? sound.Replace(words[2], words[3]) : "{\"half");
                return words.Count > 2 && !sound.Contains(words[2]) ? "The file holds no such value" : null;
            case "restart": RunningGame.End(); StartGame(options); return null;
            case "scene": RunningGame.End(); StartGame(options with { Scene = first }); return null;
            case "screenshot": Picture(first); return null;
            case "photo": Photo(first); return null;
            // from 3,9,-12 40 -5 10 roof: a photo from there, turned 40 degrees to the right and 5 down, through a glass that shows 10 degrees;
            // from here 40 -5 10 gate: from where the eye is.
            case "from": PhotoFrom(first, Number(words[2]), Number(words[3]), Number(words[4]), words[5]); return null;
            // The moment after a pull of the trigger.
            case "flash": input.Press(default); Frame(draw: false); Frame(draw: false); Photo(first); input.Release(default); Advance(0.1f); return null;
            // A page of contest, event or duels with each gun of the game: one sheet.
            case "guns": ContactSheet.OfEveryGun(Path.Combine(folder, first + ".png"), () => { Advance(0.05f); return Capture(); }); return null;
            // monkey 300 7: so many presses of anything, by dice that fall as the second number says.
            case "monkey": return LetLoose(Count(first), Count(words[2]));
            // How each control of the page answers pointer, press and keyboard: one sheet, and the names of those that don't.
            case "answers": return ShowAnswers(first);
            case "film": Film(first, words.Count > 2 ? Number(words[2]) : 1, words.Contains("shot")); return null;
            case "range": return OpenRange(first, words.ElementAtOrDefault(2) ?? "M4", words.ElementAtOrDefault(3));
            // against TOMAHAWK 0.9: whom the player meets in the next duel, and how well he aims.
            case "against": Meet(Enum.Parse<GunID>(first), Number(words[2])); return null;
            // spar Rooftop TOMAHAWK 0.9 60: how dangerous an opponent is who has this gun and aims so well.
            case "spar": return Spar(Enum.Parse<Place>(first), Enum.Parse<GunID>(words[2]), Number(words[3]), Number(words[4]));
            // As after a long absence from the window, which asks nothing.
            case "leave": GunSimulatorManager.instance.ExitGunSimulator(); return Until(static () =>
                Roads.instance is { Current: Area.Menu, IsTravelling: false }) ? null : "The menu did not come";
            // Fails if the frame, at any quality, depends on what new render targets happen to hold.
            case "targets": return TargetCheck.Run(folder);
            case "tally": return (tally ??= new(window)).Take();
            case "simulator": return OpenSimulator(first);
            case "work" when first == "all": return Fingers.TapAll();
            case "untouchable": return Fingers.Tap(first) ? $"\"{first}\" can be worked" : null;
            case "open": return Fingers.HoldOpen();
            // closeup: the simulator gun's chamber, kept for "sheet NAME", which puts all that were taken on one page.
            case "closeup": CloseUp(); return null;
            case "sheet": ContactSheet.Save(Path.Combine(folder, first + ".png"), closeUps); return null;
            case "turn": Fingers.Turn(Number(first)); return null;
            case "work": return Fingers.Tap(first) ? null : $"There is no \"{first}\" to be touched";
            case "pull": return Fingers.Pull(first, Number(words[2])) ? null : $"\"{first}\" doesn't follow the hand";
            // heard "casing": whether such a sound began since the last question.
            case "heard":
                bool sounded = heard.Any(name => name.Contains(first, StringComparison.OrdinalIgnoreCase));
                string all = string.Join(", ", heard.Distinct());
                heard.Clear();
                return sounded ? null : $"No \"{first}\" was heard, only {all}";
            // measure sound, measure turn less, measure turn same: how loud it is for a second, or how far the mouse turns the view, beside the last time.
            case "listen": Gauge.Listen(Path.Combine(folder, "..", "sounds")); return null;
            case "measure": return Gauge.Compare(first, first == "turn" ? Gauge.Turn(200) : Gauge.Hear(1), words.ElementAtOrDefault(2));
            case "drop": Fingers.LetGo(); return null;
            case "look": Shooter.Look(new(Number(first), Number(words[2]))); Advance(0.1f); return null;
            case "aim": return Shooter.AimAt(first) ? null : $"\"{first}\" can't be aimed at";
            case "seek": return Shooter.Seek(first) ? null : $"No \"{first}\" comes";
            case "lacks": return Marksman.IsThere(first) ? $"There still is \"{first}\"" : null;
            case "fight": return Shooter.Fight(Number(first)) ? null : "Not one shot has hit the opponent";
            case "watch": return Shooter.Watch(i => Photo($"{first}-{i}"));
            case "soak": return new RangeSoak(input, seconds => Hunter(Skill.Flawless, dice).Hunt(seconds, static () => false), Advance,
                () => { if (window is null) Frame(draw: false); else { Frame(draw: true); window.Present(); } }).Run(Count(first));
            case "empty": return Shooter.EmptyAndLoad();
            // walk "Pick-up M4" 1.2 or walk 0.2,-12: on foot, straight there, up to so many metres.
            case "walk": return Walk(first, words.Count > 2 ? Number(words[2]) : 0.5f);
            // skirmish 20 strip: against the opponents on the proving ground, with a picture every second and a half if they get a name.
            case "skirmish": return Skirmish(Number(first), words.ElementAtOrDefault(2));
            // witness 2 12 0.6 strip: the second opponent there from beside him, for 12 seconds, every 0.6. With "fight" behind it the player shoots meanwhile.
            case "witness": Shooter.Witness(Count(first), Number(words[2]), Number(words[3]), words.Contains("fight"), i =>
                Photo($"{words[4]}-{i:00}")); return null;
            // beside "Climber" climbing: somebody by his name, as others see him. With seconds behind it, eight pictures.
            case "beside": return Shooter.Beside(first, words.Count > 3 ? Number(words[3]) : 0, i => Photo(i == 0 ? words[2] : $"{words[2]}-{i}"))
                ? null : $"There is no \"{first}\"";
            // roam 20 7: so many minutes of random play on the proving ground, with that seed.
            case "roam": return new GroundSoak(input, static () => Frame(draw: false), Count(words[2])).Run(Number(first));
            // Every opponent on the proving ground must hurt a player who stands in the open.
            case "exposed": return new GroundSoak(input, static () => Frame(draw: false), 0).FaceEachOpponent();
            case "ground": return OpenGround(first);
            case "hand": Armoury.Hand(Enum.Parse<GunID>(first)); return null;
            case "hunt": return Hunt(words);
            case "distances": return CheckDistances();
            case "balance": return Balance(words);
            // score 900: the points of the run so far.
            case "score": return ShootingRangeManager.instance.GetTotalScore() is var score && score == Count(first) ? null : $"The score is {score}";
            case "logged": return said.Any(line => line.Contains(first, StringComparison.Ordinal)) ? null : $"\"{first}\" is not in the log";
            // sweep presses "Shop Button", sweep sign-outs: every page from there on, or from the menu.
            case "sweep": return StartSweep(first, [.. words.Skip(2)]);
            case "dump": Console.WriteLine(Seen()); return null;
            default: return "There is no such command";
        }
    }

    private static void Meet(GunID gun, float accuracy) => PVPEventManager.instance.selectedBotPreset = new("", gun.ToString(), GunBuild.AsNew(gun), accuracy);

    private string? Spar(Place place, GunID gun, float accuracy, float seconds)
    {
        Meet(gun, accuracy);
        OpenRange(place.ToString(), nameof(GunID.M4), null);
        if (!Until(static () => ShootingRangeManager.instance.opponent is not null
            && ShootingRangeManager.instance.fpsController.controls.canShoot)) return "The round did not begin";
        Sparring seen = Sparring.With(ShootingRangeManager.instance.opponent!, seconds, static () => Frame(draw: false));
        Console.WriteLine($"{place} {gun} {accuracy}: {seen}");
        if (accuracy >= 1 && seen.Hits * 2 <= seen.Shots) return "He aims without fault and hardly hits";
        ShootingRangeManager.instance.OnQuitShootingRange(null);
        return Until(static () => Roads.instance is { Current: Area.Menu, IsTravelling: false }) ? null : "The menu did not come";
    }

    private string? Skirmish(float seconds, string? name)
    {
        const float step = 1.5f;
        for (int i = 1; (i - 1) * step < seconds; i++)
        {
            bool won = Shooter.Skirmish(step);
            if (name is not null) Picture($"{name}-{i}");
            if (won) return null;
        }
        return "Not all have fallen";
    }

    private string? Walk(string to, float near)
    {
        string[] parts = to.Split(',');
        Vector2? place = parts.Length == 2 ? new(Number(parts[0]), Number(parts[1])) : Marksman.PlaceOf(to);
        return place is not { } there ? $"There is no \"{to}\"" : Shooter.WalkTo(there, near)
            ? null : $"The way to \"{to}\" is barred at {Camera.main!.transform.position}";
    }

    private Marksman Shooter => field ??= new(input, static () => Frame(draw: false));

    private Gauge Gauge => field ??= new(static () => Marksman.Eye, static () => Frame(draw: false));

    private Tally? tally;
    private Fingers Fingers => field ??= new(input, static () => Frame(draw: false));

    /// <summary>Eight pictures of so many seconds, from a pull of the trigger on if one is wanted.</summary>
    private void Film(string name, float seconds, bool shot)
    {
        if (shot) { input.Press(default); Frame(draw: false); }
        for (int i = 0; i < 8; i++)
        {
            Picture($"{name}-{i + 1}");
            if (shot && i == 0) input.Release(default);
            for (float played = Time.FrameLength; played < seconds / 8 - Time.FrameLength / 2; played += Time.FrameLength) Frame(draw: false);
        }
    }

    private void StartGame(StartOptions start)
    {
        if (RunningGame.Start(start) is { } refusal) throw new ArgumentException(refusal);
        Chance.Seed(dice); // the service keeps its own
        Clock.Set(new DateTime(2026, 3, 2, 12, 0, 0, DateTimeKind.Utc));
        Resize(start.Width, start.Height);
        Advance(0.1f);
    }

    private void Resize(int width, int height)
    {
        window?.SetSize(width, height);
        Screen.SetSize(width, height);
        Advance(0.2f);
    }

    private void Advance(float seconds)
    {
        for (float played = 0; played < seconds; played += Time.FrameLength) Frame(draw: false);
    }
    private static bool Until(Func<bool> done, float patience = Patience)
    {
        for (float played = 0; played < patience; played += Time.FrameLength)
        {
            if (done()) return true;
            Frame(draw: false);
        }
        return false;
    }
    // The virtual screen's own mouse and focus have no say: the window's input is never read.
    private static void Frame(bool draw)
    {
        Crew.Await();
        World.Frame(Time.FrameLength, draw);
    }

    private void Picture(string name)
    {
        string file = Path.Combine(folder, name);
        if (window is null) { File.WriteAllText(file + ".txt", Seen()); return; }
        Frame(draw: true);
        window.SaveScreenshot(file + ".png");
        window.Present();
    }

    private string? StartSweep(string kind, string[] start)
    {
        RunningGame.End();
        Dictionary<string, byte[]> save = SaveFiles().ToDictionary(static file => file, File.ReadAllBytes);
        var sweep = new Sweep(input, Advance, keepsSave =>
        {
            RunningGame.End();
            foreach (string file in SaveFiles()) File.Delete(file);
            if (keepsSave) foreach ((string file, byte[] bytes) in save) File.WriteAllBytes(file, bytes);
            said.Clear();
            StartGame(options);
        });
        return kind == "presses" ? sweep.DoublePresses(start) : sweep.SignOuts(start);

        string[] SaveFiles() => [.. Directory.GetFiles(options.Folder), .. Directory.GetFiles(Directory.CreateDirectory(Path.Combine(options.Folder, "Config")).FullName)];
    }

    private string? LetLoose(int presses, int seed)
    {
        var monkey = new Monkey(input, seconds => { Advance(seconds); return errors.IsEmpty; });
        bool goesOn = monkey.Play(presses, seed);
        return goesOn && errors.IsEmpty ? null : $"{(goesOn ? "" : "Nothing can be pressed any more ")}after {string.Join(", ", monkey.Steps)}";
    }

    private string? ShowAnswers(string name)
    {
        string file = Path.Combine(folder, name + ".png");
        var answers = new Answers(input, Advance, () => { Picture(name); return PixelTexture.Load(file)!; });
        PixelTexture sheet = answers.Collect();
        sheet.Save(file);
        foreach (string silent in answers.Silent) Console.WriteLine($"{name}: nothing to be seen of {silent}");
        return null;
    }

    /// <summary>A picture of the scene alone, without the interface.</summary>
    private void Photo(string name)
    {
        List<Canvas> shown = [.. World.Top.SelectMany(static top => top.GetComponentsInChildren<Canvas>()).Where(static canvas => canvas.enabled)];
        foreach (Canvas canvas in shown) canvas.enabled = false;
        Picture(name);
        foreach (Canvas canvas in shown) canvas.enabled = true;
        Frame(draw: false); // in which the shooter takes the mouse again
    }

    private readonly List<PixelTexture> closeUps = [];

    private void CloseUp()
    {
        const float distance = 0.3f;
        GunSimulatorManager simulator = GunSimulatorManager.instance;
        GunObject gun = simulator.simGun!;
        simulator.enabled = false; // or it would put the camera back
        if ((gun.bulletAnimObj?.transform ?? gun.mechanism.Find(Moves.Round)?.transform) is { } round)
        {
            simulator.simCam.transform.localEulerAngles = new(11, gun.simulator is GunSimulator_Revolver ? 130 : 0, 0);
            simulator.simCam.transform.position = round.position - simulator.simCam.transform.forward * distance;
            simulator.simCam.focusDistance = 0;
        }
        Photo(gun.itemID.ToString());
        simulator.enabled = true;
        if (window is not null) closeUps.Add(PixelTexture.Load(Path.Combine(folder, gun.itemID + ".png"))!);
    }

    /// <summary>In scenes that leave their camera where it is put.</summary>
    private void PhotoFrom(string place, float turn, float rise, float field, string name)
    {
        Camera eye = Camera.main!;
        if (place != "here") eye.transform.position = place.Split(',') is [var x, var y, var z] ? new(Number(x), Number(y), Number(z))
            : throw new ArgumentException($"\"{place}\" is no place");
        eye.transform.rotation = Angles.ToRotation(-rise, turn, 0);
        eye.fieldOfView = field;
        Photo(name);
    }

    private static bool Shown(string element) => ScriptedInput.Find(element) is not null || ScriptedInput.Reads(element);
    private static string Seen() =>
        $"Scene: {Scenes.Current}\nEye: {Camera.main?.transform.position}, looking {Camera.main?.transform.forward}\n{ScriptedInput.Describe()}";
}
