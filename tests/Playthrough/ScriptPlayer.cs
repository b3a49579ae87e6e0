/*
 * Plays a text script against the game: Play expands the script's blocks and hands one line at a
 * time to Execute, which returns null or the reason for a failure. Commands feed the scripted
 * input, call the drivers or set game objects directly, and then run frames through Advance or
 * Until, both of which end in Frame. Logged errors gather in a queue that Play checks after each
 * command, so an error fails the script even if the command itself succeeded. The constructor
 * subscribes to static events, so Dispose must follow the last Play.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Tolerance.Desktop;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;
using Tolerance.Showroom;
using static Tolerance.Playthrough.ScriptParser;

namespace Tolerance.Playthrough;

/// <summary>
/// Runs a script line by line against the real game, on a fixed time step and as fast as possible. Each script gets a new save folder. README.md lists the
/// commands.
/// </summary>
public sealed partial class ScriptPlayer : IDisposable
{
    private const float DefaultTimeout = 20; // seconds of game time until a wait fails

    private readonly GameWindow? window;
    private readonly string folder;
    private readonly ScriptedInput input = new();
    private readonly ConcurrentQueue<string> errors = [], log = []; // any thread may report something
    private readonly StartOptions options;

    /// <summary>
    /// Applied again at every StartGame, so a restarted game draws the same random numbers.
    /// </summary>
    private readonly int randomSeed;
    /// <summary>The same line exactly twice in a row is a double click or double press; a longer run is deliberate paging.</summary>
    private bool again;

    public ScriptPlayer(GameWindow? window, string folder, int width, int height, int randomSeed)
    {
        (this.window, this.folder, this.randomSeed) = (window, folder, randomSeed);
        // Deletes whatever an earlier run left, so the folder must not hold anything worth
        // keeping. The link to the mesh cache goes with it, but not the cache it points to.
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(folder);
        // The characters' clothes are the same in every script and slow to generate, so all scripts share one mesh cache.
        string meshes = Directory.CreateDirectory(Path.Combine(folder, "..", "meshes")).FullName;
        Directory.CreateDirectory(Path.Combine(folder, "saved"));
        Directory.CreateSymbolicLink(Path.Combine(folder, "saved", "meshes"), meshes);
        // Shared by all starts of this script, so "restart" finds the save that the game left.
        // "give", "damage" and the sweeps change files in this same folder.
        options = new StartOptions { Width = width, Height = height, HasExplicitSize = true, Console = true, Folder = Path.Combine(folder, "saved"), Seed = 1 };
        // Info lines are needed for log.txt and for the "logged" command.
        Log.InfoEnabled = true;
        // Clicking a link in the game must not open anything on the machine that runs the script.
        Links.Opener = static _ => { };
        Log.Written += OnLog;
        Playback.Started += OnSoundStarted;
    }

    /// <summary>
    /// The events are static: without this, they would keep the player alive and go on filling its
    /// queues while the next script runs.
    /// </summary>
    public void Dispose()
    {
        Log.Written -= OnLog;
        Playback.Started -= OnSoundStarted;
    }

    /// <summary>
    /// Names of the sounds started since the last "heard" command, which empties the list.
    /// </summary>
    private readonly List<string> heard = [];
    private void OnSoundStarted(AudioClip clip) => heard.Add(clip.name);
    private void OnLog(LogLevel level, string text)
    {
        log.Enqueue($"[{level}] {text}");
        // An error goes into both queues: the log gives its context, and this one fails the
        // script.
        if (level == LogLevel.Error) errors.Enqueue(text);
    }

    public bool Play(string script)
    {
        // Blocks are expanded before anything runs, so from here on line numbers count expanded
        // lines, in "repeat" as well as in the failure message.
        string[] lines = [.. ForEachGun(File.ReadAllLines(script))];
        // How often each "repeat" line has been reached, by its index.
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
            // Compares neighbouring lines of the text. In a pair, the second line gets true; in a
            // run of three, the second is ruled out by the line after it and the third by the line
            // two above. A blank line in between separates the two.
            again = Repeats(-1) && !Repeats(-2) && !Repeats(1);
            string? problem;
            try { problem = Execute(Words(line)); }
            catch (Exception e) { problem = e.ToString(); }
            // The command's own problem takes precedence over a logged error.
            problem ??= LoggedError();
            if (problem is null) continue;
            Console.WriteLine($"{script}:{number + 1}: {line}\n  {problem}");
            // The evidence must be collected before the game ends. With a window this gives
            // failed.png beside failed.txt; without one, both calls write the same description to
            // failed.txt.
            Screenshot("failed");
            File.WriteAllText(Path.Combine(folder, "failed.txt"), DescribeScreen());
            File.WriteAllLines(Path.Combine(folder, "log.txt"), log);
            RunningGame.End();
            return false;

            bool Repeats(int offset) => lines.ElementAtOrDefault(number + offset)?.Trim() == line;
        }
        RunningGame.End();
        // Read after the game has ended, so that an error logged during shutdown also fails the
        // script.
        string? last = LoggedError();
        Console.WriteLine($"{script}: {last ?? "passed"}");
        return last is null;
    }

    /// <summary>Expands each block from "each gun" to "end" once per gun, replacing GUN with its id.</summary>
    private static IEnumerable<string> ForEachGun(string[] lines)
    {
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].Trim() != "each gun") { yield return lines[i]; continue; }
            // The first "end" closes the block, so blocks can't be nested, and each needs its
            // "end". Neither marker line is passed on. With two lines inside and three guns, six
            // lines come out, grouped by gun.
            int end = Array.FindIndex(lines, i, static line => line.Trim() == "end");
            foreach (GunID gun in GameTables.GunIds)
                foreach (string line in lines[(i + 1)..end]) yield return line.Replace("GUN", gun.ToString());
            i = end;
        }
    }

    /// <summary>
    /// Peeks rather than takes, so the first error stays in the queue and is the one reported,
    /// however many follow.
    /// </summary>
    private string? LoggedError() => errors.TryPeek(out string? error) ? "The game reported an error: " + error : null;

    /// <returns>What went wrong, or null.</returns>
    private string? Execute(List<string> words)
    {
        // A missing first argument becomes an empty text, while commands that need more words
        // index them directly and fail with an exception.
        string first = words.ElementAtOrDefault(1) ?? "";
        switch (words[0])
        {
            // Cases with a condition must stand before the plain case of the same word. Here an
            // argument that reads as a time lets the game run that long, and any other is awaited
            // on the screen.
            case "wait" when TryTime(first, out TimeSpan time): Advance((float)time.TotalSeconds); return null;
            case "wait": return Until(() => Shown(first), words.Count > 2 ? Number(words[2]) : DefaultTimeout) ? null : $"\"{first}\" did not appear";
            case "gone": return Until(() => !Shown(first)) ? null : $"\"{first}\" did not go away";
            case "expect": return Shown(first) ? null : $"\"{first}\" is not visible";
            case "refute": return !Shown(first) ? null : $"\"{first}\" is visible";
            case "tap" when TryPixels(first, out Vector2 at): input.Tap(at); Advance(0.1f); return null;
            case "tap":
                // Retries while frames run, so an element that is still appearing needs no "wait"
                // before the tap.
                if (!Until(() => input.Tap(first, again))) return $"\"{first}\" can't be clicked";
                Advance(0.1f);
                return null;
            case "drag": input.Drag(Point(words[1]), Point(words[2])); Advance(0.3f); return null;
            case "press": input.Press(Point(first), Button(words)); Advance(0.1f); return null;
            case "lift": input.Release(Point(first), Button(words)); Advance(0.1f); return null;
            case "point": input.MoveTo(Point(words[1])); Advance(0.1f); return null;
            case "wheel": input.Wheel(Point(words[1]), Number(words[2])); Advance(0.2f); return null;
            case "key": input.Key(Enum.Parse<KeyCode>(first, ignoreCase: true), again); Advance(0.1f); return null;
            // Unlike "key", this and "release" run no frames, so several keys can go down before
            // the game's next frame.
            case "hold": input.KeyDown(Enum.Parse<KeyCode>(first, ignoreCase: true)); return null;
            case "release": input.KeyUp(Enum.Parse<KeyCode>(first, ignoreCase: true)); return null;
            case "type": input.Type(first); Advance(0.1f); return null;
            // Moves the game's clock without playing that time; the few frames after it let the
            // game react.
            case "advance" when TryTime(first, out TimeSpan days): Clock.Move(days); Advance(0.1f); return null;
            case "focus": Input.Feed(new(first == "off" ? RawInputKind.Blur : RawInputKind.Focus, 0)); Advance(0.1f); return null;
            case "fault": return PlanFault(first, words.ElementAtOrDefault(2) ?? "*");
            case "give": Give(first, Count(words[2])); Advance(0.3f); return null;
            case "size":
                string[] size = first.Split('x');
                Resize(Count(size[0]), Count(size[1]));
                return null;
            case "guided" when first == "no":
                MainMenuManager.instance.Step3Ftue();
                MainMenuManager.instance.SkipTutorial();
                Advance(0.1f);
                return null;
            case "racks": RichRacks.Hang(); return first == "saved" ? SaveFirstRack() : null;
            case "bench": return Bench(first);
            case "keep": rememberedBuild = WorkshopManager.instance.activeGun!.build; return null;
            case "hangs": return CheckSlot(Count(first) - 1);
            case "unlocked": GameManager.instance.debugMode = true; return null;
            case "damage":
                // Single demands exactly one file of that name below the save folder; none or
                // several fail the line.
                string file = Directory.GetFiles(options.Folder, first + ".txt", SearchOption.AllDirectories).Single(), intact = File.ReadAllText(file);
                // With two more words, the first is replaced by the second throughout the file;
                // without them, the whole content gives way to the beginning of an object that is
                // never closed.
                File.WriteAllText(file, words.Count > 2 ? intact.Replace(words[2], words[3]) : "{\"half");
                return words.Count > 2 && !intact.Contains(words[2]) ? "The file holds no such value" : null;
            // The save stays, but StartGame sets the clock back to its fixed start, which undoes
            // any "advance".
            case "restart": RunningGame.End(); StartGame(options); return null;
            // The scene applies to this start alone, as the shared options stay unchanged; a later
            // "restart" opens without it.
            case "scene": RunningGame.End(); StartGame(options with { Scene = first }); return null;
            case "screenshot": Screenshot(first); return null;
            case "photo": Photo(first); return null;
            case "from": PhotoFrom(first, Number(words[2]), Number(words[3]), Number(words[4]), words[5]); return null;
            // The picture is taken while the button is still down, two undrawn frames after the
            // press. Releasing it earlier could end what the photo should show.
            case "flash": input.Press(default); Frame(draw: false); Frame(draw: false); Photo(first); input.Release(default); Advance(0.1f); return null;
            case "guns": ContactSheet.OfEveryGun(Path.Combine(folder, first + ".png"), () => { Advance(0.05f); return Capture(); }); return null;
            case "monkey": return RunMonkey(Count(first), Count(words[2]));
            case "answers": return SaveFeedbackSheet(first);
            case "film": Film(first, words.Count > 2 ? Number(words[2]) : 1, words.Contains("shot")); return null;
            case "range": return OpenRange(first, words.ElementAtOrDefault(2) ?? "M4", words.ElementAtOrDefault(3));
            case "against": SetOpponent(Enum.Parse<GunID>(first), Number(words[2])); return null;
            case "spar": return Spar(Enum.Parse<SceneId>(first), Enum.Parse<GunID>(words[2]), Number(words[3]), Number(words[4]), words.Contains("dodging"));
            // Being in the menu isn't enough: the transition must be over too, or the next command
            // could meet a screen that is still changing.
            case "leave": GunSimulatorManager.instance.ExitGunSimulator(); return Until(static () =>
                AreaRouter.instance is { Current: GameArea.Menu, IsTransitioning: false }) ? null : "The menu did not open";
            case "targets": return RenderTargetCheck.Run(folder);
            case "tally": return (leaks ??= new(window)).Take();
            case "simulator": return OpenSimulator(first);
            case "work" when first == "all": return Simulator.WorkAll();
            // The reverse of "work": it passes when the operation fails. If it doesn't fail, the
            // thing has by then been operated.
            case "untouchable": return Simulator.Work(first) ? $"\"{first}\" can be operated" : null;
            case "open": return Simulator.HoldOpen();
            case "closeup": CloseUp(); return null;
            case "sheet": ContactSheet.Save(Path.Combine(folder, first + ".png"), closeUps); return null;
            case "turn": Simulator.Turn(Number(first)); return null;
            case "work": return Simulator.Work(first) ? null : $"There is no \"{first}\" to click";
            case "pull": return Simulator.Pull(first, Number(words[2])) ? null : $"\"{first}\" doesn't follow the drag";
            case "heard":
                // Matches any part of a clip's name. The list is emptied whether or not the sound
                // was there, so the next "heard" looks at later sounds only.
                bool sounded = heard.Any(name => name.Contains(first, StringComparison.OrdinalIgnoreCase));
                string all = string.Join(", ", heard.Distinct());
                heard.Clear();
                return sounded ? null : $"No \"{first}\" was heard, only {all}";
            case "listen": Probe.Listen(Path.Combine(folder, "..", "sounds")); return null;
            // Anything but "turn" measures loudness, which needs "listen" first. Results are
            // remembered under the word used, and the margin is a tenth of the larger value: after
            // 0.5, a 0.6 counts as more, since it exceeds 0.56, but 0.55 still counts as the same.
            case "measure": return Probe.Compare(first, first == "turn" ? Probe.Turn(200) : Probe.Loudness(1), words.ElementAtOrDefault(2));
            case "drop": Simulator.Release(); return null;
            case "look": Driver.Look(new(Number(first), Number(words[2]))); Advance(0.1f); return null;
            case "aim": return Driver.AimAt(first) ? null : $"\"{first}\" can't be aimed at";
            case "seek": return Driver.Seek(first) ? null : $"No \"{first}\" was spawned";
            case "lacks": return PlayerDriver.Exists(first) ? $"\"{first}\" still exists" : null;
            case "fight": return Driver.Fight(Number(first)) ? null : "Not one shot has hit the opponent";
            case "watch": return Driver.Watch(i => Photo($"{first}-{i}"));
            // With a window, every frame is drawn and presented; without one, frames only advance
            // the game.
            case "soak": return new RangeSoak(input, seconds => Hunter(Skill.Flawless, randomSeed).Hunt(seconds, static () => false), Advance,
                () => { if (window is null) Frame(draw: false); else { Frame(draw: true); window.Present(); } }).Run(Count(first));
            case "empty": return Driver.EmptyAndReload();
            case "walk": return Walk(first, words.Count > 2 ? Number(words[2]) : 0.5f);
            case "skirmish": return Skirmish(Number(first), words.ElementAtOrDefault(2));
            case "witness": Driver.Spectate(Count(first), Number(words[2]), Number(words[3]), words.Contains("fight"), i =>
                Photo($"{words[4]}-{i:00}")); return null;
            // The first picture gets the plain name and later ones a number, so a single picture
            // needs no suffix.
            case "beside": return Driver.SpectateByName(first, words.Count > 3 ? Number(words[3]) : 0, i => Photo(i == 0 ? words[2] : $"{words[2]}-{i}"))
                ? null : $"There is no \"{first}\"";
            case "roam": return new GroundSoak(input, static () => Frame(draw: false), Count(words[2])).Run(Number(first));
            case "exposed": return new GroundSoak(input, static () => Frame(draw: false), 0).FaceEachOpponent();
            case "ground": return OpenGround(first);
            case "hand": Armoury.Hand(Enum.Parse<GunID>(first)); return null;
            case "hunt": return Hunt(words);
            case "distances": return CheckDistances();
            case "balance": return Balance(words);
            case "score": return ShootingRangeManager.instance.GetTotalScore() is var score && score == Count(first) ? null : $"The score is {score}";
            case "logged": return log.Any(line => line.Contains(first, StringComparison.Ordinal)) ? null : $"\"{first}\" is not in the log";
            case "sweep": return StartSweep(first, [.. words.Skip(2)]);
            case "dump": Console.WriteLine(DescribeScreen()); return null;
            default: return "There is no such command";
        }
    }

    private static void SetOpponent(GunID gun, float accuracy) =>
        PVPEventManager.instance.selectedBotPreset = new("", gun.ToString(), GunBuild.Default(gun), accuracy);

    private string? Spar(SceneId scene, GunID gun, float accuracy, float seconds, bool dodges)
    {
        // Comes before the range opens, so that the round finds the chosen opponent in place.
        SetOpponent(gun, accuracy);
        OpenRange(scene.ToString(), nameof(GunID.M4), null);
        // The opponent may exist before the player is allowed to shoot; measuring starts when both
        // hold.
        if (!Until(static () => ShootingRangeManager.instance.opponent is not null
            && ShootingRangeManager.instance.fpsController.controls.canShoot)) return "The round did not begin";
        SparringResult seen = SparringResult.With(ShootingRangeManager.instance.opponent!, seconds, () =>
        {
            // Presses a key every 40 frames and changes sides every 200: five presses of D at
            // frames 0 to 160, then five of A at 200 to 360, and so on.
            if (dodges && Time.frameCount % 40 == 0) input.Key(Time.frameCount / 200 % 2 == 0 ? KeyCode.D : KeyCode.A);
            Frame(draw: false);
        });
        Console.WriteLine($"{scene} {gun} {accuracy}: {seen}");
        // More than half must hit: of 10 shots, 5 hits fail and 6 pass. A bot that didn't shoot at
        // all fails as well, since 0 <= 0.
        if (accuracy >= 1 && !dodges && seen.Hits * 2 <= seen.Shots) return "A bot with perfect accuracy missed at least half of its shots";
        // Up to two thirds may hit a dodging player: of 9 shots, 6 hits pass and 7 fail.
        if (dodges && seen.Hits * 3 > seen.Shots * 2) return "Dodging didn't help";
        ShootingRangeManager.instance.OnQuitShootingRange(null);
        return Until(static () => AreaRouter.instance is { Current: GameArea.Menu, IsTransitioning: false }) ? null : "The menu did not open";
    }

    private string? Skirmish(float seconds, string? name)
    {
        const float step = 1.5f;
        // Fights in slices so that a picture can be taken after each one. The time is rounded up
        // to whole slices: 4 seconds make three, starting at 0, 1.5 and 3. A win ends it early.
        for (int i = 1; (i - 1) * step < seconds; i++)
        {
            bool won = Driver.Skirmish(step);
            if (name is not null) Screenshot($"{name}-{i}");
            if (won) return null;
        }
        return "Some opponents are still alive";
    }

    private string? Walk(string to, float near)
    {
        string[] parts = to.Split(',');
        // Two numbers, as in "3,-5", are a place; anything else is looked up as a name, and null
        // means that nothing has it.
        Vector2? position = parts.Length == 2 ? new(Number(parts[0]), Number(parts[1])) : PlayerDriver.PositionOf(to);
        return position is not { } there ? $"There is no \"{to}\"" : Driver.WalkTo(there, near)
            ? null : $"The path to \"{to}\" is blocked at {Camera.main!.transform.position}";
    }

    private PlayerDriver Driver => field ??= new(input, static () => Frame(draw: false));

    /// <summary>
    /// Created once and kept, because the mixer and the previous measurements live in it and have
    /// to last from one command to the next.
    /// </summary>
    private SettingsProbe Probe => field ??= new(static () => PlayerDriver.Eye, static () => Frame(draw: false));

    private LeakCounter? leaks;
    private SimulatorDriver Simulator => field ??= new(input, static () => Frame(draw: false));

    /// <summary>Eight screenshots over so many seconds, optionally starting with a shot.</summary>
    private void Film(string name, float seconds, bool shot)
    {
        // One frame passes with the button down, so that the first picture already shows the shot
        // under way.
        if (shot) { input.Press(default); Frame(draw: false); }
        for (int i = 0; i < 8; i++)
        {
            Screenshot($"{name}-{i + 1}");
            if (shot && i == 0) input.Release(default);
            // Starts at one frame because Capture has already run one. Half a frame is taken off
            // the limit so that rounding in the sum can't add a frame. With frames of 0.025
            // seconds and 0.125 seconds per picture, four frames run here and make five with the
            // captured one.
            for (float played = Time.FrameLength; played < seconds / 8 - Time.FrameLength / 2; played += Time.FrameLength) Frame(draw: false);
        }
    }

    private void StartGame(StartOptions start)
    {
        // A refusal becomes an exception. Commands that start the game turn it into a failed line,
        // but from the first start it leaves Play.
        if (RunningGame.Start(start) is { } refusal) throw new ArgumentException(refusal);
        Rng.Seed(randomSeed); // the backend has its own generator
        // A fixed time makes whatever depends on the day or hour come out the same in each run.
        Clock.Set(new DateTime(2026, 3, 2, 12, 0, 0, DateTimeKind.Utc));
        Resize(start.Width, start.Height);
        Advance(0.1f);
    }

    private void Resize(int width, int height)
    {
        window?.SetSize(width, height);
        // The game's own idea of its size must be set as well, since there may be no window; the
        // frames that follow let the layout adapt.
        Screen.SetSize(width, height);
        Advance(0.2f);
    }

    private void Advance(float seconds)
    {
        // Rounds up to whole frames: with frames of 0.04 seconds, 0.1 seconds take three. Zero
        // runs none.
        for (float played = 0; played < seconds; played += Time.FrameLength) Frame(draw: false);
    }
    private static bool Until(Func<bool> done, float timeout = DefaultTimeout)
    {
        for (float played = 0; played < timeout; played += Time.FrameLength)
        {
            // Checked before the frame, so a condition that already holds costs no game time. The
            // timeout counts game time, so a slow machine doesn't make a wait fail sooner.
            if (done()) return true;
            Frame(draw: false);
        }
        return false;
    }
    // The window's real input is never read, so the display's mouse and focus can't interfere.
    private static void Frame(bool draw)
    {
        // Background work is finished first, so that what a frame sees doesn't depend on how fast
        // other threads were.
        Jobs.WaitAll();
        World.Frame(Time.FrameLength, draw);
    }

    private void Screenshot(string name)
    {
        string file = Path.Combine(folder, name);
        // Without a window, a text description takes the picture's place, so scripts with
        // screenshots run there too.
        if (window is null) File.WriteAllText(file + ".txt", DescribeScreen());
        else if (!Capture().Save(file + ".png")) throw new IOException($"The screenshot {file} can't be written");
    }

    private PixelTexture Capture()
    {
        if (window is null) throw new InvalidOperationException("This command needs a window");
        Frame(draw: true);
        // The image is read after drawing and before Present hands the frame to the display. This
        // also moves the game on by one frame.
        PixelTexture image = window.ReadFrame();
        window.Present();
        return image;
    }

    private string? StartSweep(string kind, string[] start)
    {
        RunningGame.End();
        // The game is ended first so that it no longer writes to the save, whose bytes are then
        // kept in memory as the starting point for the rounds below.
        Dictionary<string, byte[]> save = SaveFiles().ToDictionary(static file => file, File.ReadAllBytes);
        // The sweep calls this to begin a round, with the kept save or with none. No game is
        // running until it does.
        var sweep = new Sweep(input, Advance, keepsSave =>
        {
            RunningGame.End();
            foreach (string file in SaveFiles()) File.Delete(file);
            if (keepsSave) foreach ((string file, byte[] bytes) in save) File.WriteAllBytes(file, bytes);
            // Limits the log to the present round. Errors are kept, so one from an earlier round
            // still fails the script.
            log.Clear();
            StartGame(options);
        });
        return kind == "presses" ? sweep.DoublePresses(start) : kind == "keyboard" ? sweep.Keyboard(start) : sweep.SignOuts(start);

        // Takes the files directly in the save folder and in Config, which is created first
        // because listing a missing folder throws. Other subfolders, such as the linked meshes,
        // stay untouched.
        string[] SaveFiles() =>
            [.. Directory.GetFiles(options.Folder), .. Directory.GetFiles(Directory.CreateDirectory(Path.Combine(options.Folder, "Config")).FullName)];
    }

    private string? RunMonkey(int presses, int seed)
    {
        // The callback tells the monkey after each wait whether the game is still free of errors.
        var monkey = new Monkey(input, seconds => { Advance(seconds); return errors.IsEmpty; });
        bool goesOn = monkey.Play(presses, seed);
        // Lists the steps in either case, so that they can be replayed. After a logged error, its
        // text is found in log.txt rather than in this message.
        return goesOn && errors.IsEmpty ? null : $"{(goesOn ? "" : "Nothing can be pressed any more ")}after {string.Join(", ", monkey.Steps)}";
    }

    private string? SaveFeedbackSheet(string name)
    {
        var answers = new FeedbackSheet(input, Advance, Capture);
        answers.Collect().Save(Path.Combine(folder, name + ".png"));
        // Elements without feedback are printed for a person to judge and don't fail the script.
        foreach (string silent in answers.WithoutFeedback) Console.WriteLine($"{name}: no visible feedback for {silent}");
        return null;
    }

    /// <summary>A screenshot without the UI.</summary>
    private void Photo(string name)
    {
        // Remembers just the canvases that are enabled now, so that hidden ones aren't switched on
        // afterwards.
        List<Canvas> shown = [.. World.RootObjects.SelectMany(static top => top.GetComponentsInChildren<Canvas>()).Where(static canvas => canvas.enabled)];
        foreach (Canvas canvas in shown) canvas.enabled = false;
        Screenshot(name);
        foreach (Canvas canvas in shown) canvas.enabled = true;
        Frame(draw: false); // lets the player recapture the mouse
    }

    /// <summary>
    /// Grows with each "closeup" and isn't emptied by "sheet", so a later sheet shows the earlier
    /// guns as well.
    /// </summary>
    private readonly List<PixelTexture> closeUps = [];

    private void CloseUp()
    {
        const float distance = 0.3f;
        GunSimulatorManager simulator = GunSimulatorManager.instance;
        GunObject gun = simulator.simGun!;
        simulator.enabled = false; // or it would put the camera back
        // Looks for the cartridge's own object first, then for the moving part. With neither, the
        // camera stays where it is and the photo is still taken.
        if ((gun.bulletAnimObj?.transform ?? gun.mechanism.Find(Moves.Round)?.transform) is { } round)
        {
            simulator.simCam.transform.localEulerAngles = new(11, gun.simulator is GunSimulator_Revolver ? 130 : 0, 0);
            // The angles must be set first, since the camera's forward direction follows from
            // them. Stepping back along it puts the round in the middle of the picture.
            simulator.simCam.transform.position = round.position - simulator.simCam.transform.forward * distance;
            simulator.simCam.focusDistance = 0;
        }
        Photo(gun.itemID.ToString());
        simulator.enabled = true;
        // Photo has just written this file, so it is read back from there. Without a window it
        // wrote text instead, and there is no image to collect.
        if (window is not null) closeUps.Add(PixelTexture.Load(Path.Combine(folder, gun.itemID + ".png"))!);
    }

    /// <summary>Works only in scenes that don't drive their camera.</summary>
    private void PhotoFrom(string position, float yaw, float pitch, float fov, string name)
    {
        Camera eye = Camera.main!;
        // Takes "here" to keep the present position, or three numbers such as "1,2,3". The camera
        // isn't moved back after the photo.
        if (position != "here") eye.transform.position = position.Split(',') is [var x, var y, var z] ? new(Number(x), Number(y), Number(z))
            : throw new ArgumentException($"\"{position}\" is not a position");
        eye.transform.rotation = Angles.ToRotation(-pitch, yaw, 0);
        eye.fieldOfView = fov;
        Photo(name);
    }

    /// <summary>
    /// Accepts the name of an element or text on the screen, so "wait", "gone", "expect" and
    /// "refute" work with both.
    /// </summary>
    private static bool Shown(string element) => ScriptedInput.Find(element) is not null || ScriptedInput.ShowsText(element);
    private static string DescribeScreen() =>
        $"Scene: {Scenes.Current}\nEye: {Camera.main?.transform.position}, looking {Camera.main?.transform.forward}\n{ScriptedInput.Describe()}";
}
