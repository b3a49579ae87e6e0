using System.Numerics;
using System.Text.RegularExpressions;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Online;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Playthrough;

/// <summary>
/// Crawls every page that can be reached from the main menu by pressing each control on screen once, and tries on each what a script doesn't:
/// double presses, Escape, the keyboard alone, and a forced sign-out.
/// </summary>
/// <param name="restart">Starts the game anew: from the save that the sweep began with, or (false) from none.</param>
internal sealed class Sweep(ScriptedInput input, Action<float> advance, Action<bool> restart)
{
    private const string Escape = "Escape";
    private const int MaxDepth = 7;
    /// <summary>Long enough for a page to open and for the service to answer.</summary>
    private const float SettleSeconds = 1.2f, TimeoutSeconds = 12, CountdownSeconds = 5;
    private static readonly float[] Gaps = [0.1f, 0.25f, 0.4f];
    private static readonly string[] Currencies = ["GD", "CS", "ET", "EM", "VT", "FE", "PE"];

    private readonly HashSet<string> seen = [];
    private readonly SortedSet<string> problems = [];
    private string cleanLedger = "";
    private int pages, controls;
    private bool usesKeys, pressedByKey;

    /// <summary>A double click or double Enter changes no balance, binding or account beyond what one press does, and Escape always answers.</summary>
    public string? DoublePresses(string[] start) => Crawl(start, TryEscape, TryDoublePresses);

    /// <summary>With the keyboard alone, every page shows the focus as soon as it opens, and Tab reaches all of its controls.</summary>
    public string? Keyboard(string[] start)
    {
        usesKeys = true;
        return Crawl(start, path =>
        {
            Selectable[] wanted = [.. Pressable().Where(static control => control.takesFocus)];
            if (Input.captureMouse || wanted.Length == 0) return;
            if (pressedByKey && !Focus.visible && Focus.current is not InputField) Report(path, "no focus at first");
            HashSet<Selectable?> reached = [];
            do
            {
                input.Key(KeyCode.Tab);
                advance(0.05f);
            }
            while (reached.Add(Focus.current));
            foreach (Selectable control in wanted) if (!reached.Contains(control)) Report(path, $"Tab doesn't reach {control.name}");
        }, null);
    }

    /// <summary>After a forced sign-out on any page, a new account finds what a first start shows.</summary>
    public string? SignOuts(string[] start)
    {
        restart(false);
        HashSet<string> reported = [];
        string[] firstStart = PlayNewAccount();
        return Crawl(start, path =>
        {
            // Settings that earlier presses changed belong to the machine, and would stay. A linked sign-in gives no new account.
            if (!Open(path, anew: true) || Preferences.GetString("LoginType") != "Guest") return;
            PlayFabManager.instance.LogOut(null, fromSettings: false).Forget("The sign-out");
            string[] now = PlayNewAccount();
            foreach (string line in now.Except(firstStart).Where(reported.Add).Take(3)) Report(path, "left over " + line);
            foreach (string line in firstStart.Except(now).Where(reported.Add).Take(3)) Report(path, "missing " + line);
            Restore();
        }, null);
    }

    private string? Crawl(string[] start, Action<string[]> onPage, Action<string[], string, string>? onControl)
    {
        Restore();
        // The controls on the way to the first page belong to other sweeps.
        for (int i = 0; i < start.Length; i++) if (Open(start[..i])) seen.UnionWith(Page().Where(id => id != Escape));
        Queue<string[]> open = new([start]);
        while (open.TryDequeue(out string[]? path))
        {
            if (!Open(path)) { if (path == start) return "The first page can't be opened"; continue; }
            string[] page = Page(), fresh = [.. page.Where(seen.Add)];
            if (fresh.Length == 0) continue;
            pages++;
            Console.WriteLine($"{Describe(path)}: {fresh.Length} controls");
            onPage(path);
            foreach (string control in fresh)
            {
                if (!Return(path, page) || !Press(control)) continue;
                controls++;
                // What a press costs may depend on what was selected before: the double presses start from a fresh page, so this one does too.
                if (onControl is not null && Ledger() != cleanLedger && Open(path)) Press(control);
                string ledger = Ledger();
                AwaitControls();
                if (path.Length < MaxDepth && !seen.IsSupersetOf(Page())) open.Enqueue([.. path, control]);
                if (!control.StartsWith(Escape, StringComparison.Ordinal)) onControl?.Invoke([.. path, control], ledger, string.Join('|', page));
            }
        }
        Restore();
        Console.WriteLine($"{pages} pages, {controls} controls");
        return problems.Count == 0 ? null : $"{problems.Count} problems";
    }

    private void TryEscape(string[] path)
    {
        if (Input.captureMouse) advance(CountdownSeconds); // a run can't be left before it has begun
        string before = ScriptedInput.Describe(), ledger = Ledger();
        string[] page = Page();
        Press(Escape);
        if (Page().SequenceEqual(page) && ScriptedInput.Describe().Split('\n').Length == before.Split('\n').Length) Report(path, "Escape does nothing");
        if (Ledger() != ledger) Report(path, $"Escape made {Ledger()} of {ledger}");
    }

    private void TryDoublePresses(string[] path, string afterOnePress, string page)
    {
        foreach (bool byKey in (bool[])[false, true])
            foreach (float gap in Gaps)
            {
                if (!Return(path[..^1], page.Split('|')) || Find(path[^1]) is not { } control || byKey && !control.takesFocus) continue;
                Vector2 at = PointerDispatcher.CenterOf(control.sceneObject);
                if (byKey) Focus.Set(control, show: true);
                foreach (float wait in (float[])[gap, SettleSeconds])
                {
                    if (byKey) input.Key(KeyCode.Enter, again: true); else input.Tap(at);
                    advance(wait);
                }
                if (Ledger() != afterOnePress) Report(path, $"a double {(byKey ? "Enter" : "click")} at {gap} s gives {Ledger()}, one press {afterOnePress}");
            }
    }

    /// <summary>Signs in with an account that is new, and notes what is shown on the way to the bench.</summary>
    private string[] PlayNewAccount()
    {
        List<string> shown = [];
        advance(3);
        Note("login");
        Tap("Google Play Games Button");
        if (Until(static () => UIManager.instance.naming.IsShown)) { advance(1); input.Type("Second Otter"); input.Key(KeyCode.Enter); }
        advance(3);
        Note("menu");
        foreach (string step in (string[])["Workshop Button", "Build Button", "Save To Rack"])
        {
            Tap(step);
            Note(step);
        }
        return [.. shown];

        void Tap(string element) { if (Until(() => input.Tap(element))) { input.MoveTo(Vector2.One); advance(3); } }
        void Note(string where)
        {
            IEnumerable<string> running = World.RootObjects.SelectMany(static top => top.GetComponentsInChildren<Component>())
                .Where(static component => component is Camera or Light or SwipeDetector && component.enabled
                    && component.GetComponentInParent<Camera>()?.enabled != false) // the thumbnails' camera keeps its lights
                .Select(static component => PathOf(component.transform));
            // Without their rectangles, since badges pulse.
            shown.AddRange(Regex.Replace(ScriptedInput.Describe(), @" \[.*?\]", "").Split('\n').Concat(running)
                .Append($"time scale {Time.timeScale}, mouse captured {Input.captureMouse}")
                .Select(line => $"at {where}: {line}"));
        }
    }

    /// <summary>Comes back to a page as it was: by Escape if that leads there, otherwise from the menu.</summary>
    private bool Return(string[] path, string[] page)
    {
        if (Ledger() != cleanLedger) return Open(path);
        if (InputBindingsStore.InputBindingFields.Exists(static row => row.inputField.text == ControlButtonRebinder.Waiting)) Press(Escape);
        if (Page().SequenceEqual(page)) return true;
        Press(Escape);
        return Page().SequenceEqual(page) || Open(path) && Page().SequenceEqual(page) || Open(path, anew: true);
    }

    private bool Open(string[] path, bool anew = false)
    {
        if (anew || Ledger() != cleanLedger || !ToMenu()) Restore();
        return path.All(Press) || !anew && Open(path, anew: true);
    }

    private void Restore()
    {
        restart(true);
        Until(static () => GameManager.Exists && GameManager.instance.checkForFocus);
        advance(SettleSeconds);
        if (!ToMenu()) throw new InvalidOperationException("The menu did not open");
        cleanLedger = Ledger();
    }

    private bool ToMenu()
    {
        for (int tries = 0; tries < 2 * MaxDepth && !InMenu; tries++) Press(Escape);
        return InMenu;
    }

    private static bool InMenu => Focus.CanReach(MainMenuManager.instance.openSettings);

    private bool Press(string id)
    {
        pressedByKey = false;
        if (id.StartsWith(Escape, StringComparison.Ordinal)) input.Key(KeyCode.Escape);
        else if (!Until(() => Find(id) is not null)) return false;
        else if (usesKeys && Find(id) is { takesFocus: true } control)
        {
            Focus.Set(control, show: true);
            input.Key(KeyCode.Enter);
            pressedByKey = true;
        }
        else input.Tap(PointerDispatcher.CenterOf(Find(id)!.sceneObject));
        advance(SettleSeconds);
        return true;
    }

    /// <summary>An animation may hold everything up for a while.</summary>
    private void AwaitControls() => Until(static () => Page().Length > 0);

    private bool Until(Func<bool> done)
    {
        for (float waited = 0; waited < TimeoutSeconds; waited += 0.5f)
        {
            if (done()) return true;
            advance(0.5f);
        }
        return false;
    }

    /// <summary>What can be pressed now. With a captured mouse that is only Escape.</summary>
    private static string[] Page() => Input.captureMouse ? [$"{Escape} in {Scenes.Current}"] : [.. Pressable().Select(IdOf).Order()];

    private static IEnumerable<Selectable> Pressable()
    {
        UISystem.LayOut();
        return FeedbackSheet.Reachable().Where(static control => !Monkey.IsForbidden(control));
    }

    private static Selectable? Find(string id) => Input.captureMouse ? null : Pressable().FirstOrDefault(control => control.name == id || IdOf(control) == id);

    /// <summary>The control's path. The buttons of the shared popup are told apart by its title.</summary>
    private static string IdOf(Selectable control)
    {
        string id = PathOf(control.transform);
        PopupPanel popup = UIManager.instance.popup;
        return control.transform.IsChildOf(popup.Plate) ? $"{id} of {popup.Header.text}" : id;
    }

    private static string PathOf(Transform node)
    {
        if (node.parent is null) return node.name;
        int twin = node.parent.Children.TakeWhile(other => other != node).Count(other => other.name == node.name);
        return $"{PathOf(node.parent)}/{node.name}{(twin > 0 ? $"#{twin}" : "")}";
    }

    private static string Ledger() => !PlayFabManager.Exists || !PlayerDataManager.Exists ? "" : string.Join(' ',
    [
        PlayFabManager.instance.session is null ? "signed out" : PlayFabManager.instance.playerCurrentDisplayName, Preferences.GetString("LoginType"),
        .. Currencies.Select(static code => $"{code}{PlayerDataManager.instance.Balance(code)}"),
        .. InputBindingsStore.InputBindingFields.Where(static row => row.binding.overridePath is not null).Select(static row => row.binding.overridePath!),
    ]);

    private void Report(string[] path, string problem)
    {
        if (problems.Add($"{Describe(path)}: {problem}")) Console.WriteLine($"  PROBLEM {Describe(path)}: {problem}");
    }

    private static string Describe(string[] path) => string.Join(" > ", path.Select(static id => id[(id.LastIndexOf('/') + 1)..]).Prepend("Menu"));
}
