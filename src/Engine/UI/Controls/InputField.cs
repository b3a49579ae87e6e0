using System.Numerics;
using System.Text;

namespace Tolerance.Engine.UI;

/// <summary>A single-line text field with selection and clipboard support.</summary>
public sealed class InputField : Selectable, IDrag, IPointerClick
{
    private const float BlinkSeconds = 0.5f;
    private string text_ = "";
    private int caret, anchor;
    private float scrolled;
    [NotCloned] private double blinkStart;
    [NotCloned] private bool committed;

    public Text? label;
    /// <summary>Shown while the field is empty.</summary>
    public Text? placeholder;
    public Plate? caretMark, selectionMark;
    /// <summary>The maximum length in characters; 0 for no limit.</summary>
    public int characterLimit;
    /// <summary>The first click selects all text, so that typing replaces it.</summary>
    public bool selectAllOnFocus;
    /// <summary>A character filter; null accepts everything.</summary>
    public Func<char, bool>? accepts;
    /// <summary>Gets each key before the field does, and returns true to consume it.</summary>
    public Func<KeyCode, bool>? keyHandler;
    public SceneEvent<string> onValueChanged { get; } = new();
    /// <summary>Raised when the filter drops something that the player has typed or pasted.</summary>
    public SceneEvent onRefused { get; } = new();
    /// <summary>Raised when the player leaves the field or presses Enter.</summary>
    public SceneEvent<string> onEndEdit { get; } = new();

    public string text { get => text_; set { SetTextWithoutNotify(value); onValueChanged.Invoke(text_); } }
    public void SetTextWithoutNotify(string value)
    {
        text_ = Sanitize(value ?? "", characterLimit);
        caret = anchor = text_.Length;
        Show();
    }
    public bool isFocused => Focus.current == this;
    public void Select()
    {
        Focus.Set(this, Focus.visible);
        if (selectAllOnFocus) SelectAll();
    }

    protected override void OnEnable() { base.OnEnable(); Show(); }
    protected override void Update()
    {
        if (!isFocused || caretMark is null) return;
        caretMark.enabled = (Time.unscaledTimeAsDouble - blinkStart) % (BlinkSeconds * 2) < BlinkSeconds;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        bool first = !isFocused || committed;
        committed = false;
        base.OnPointerDown(e);
        if (!IsInteractable() || e.pointerId < 0) return;
        if (first && selectAllOnFocus) SelectAll();
        else MoveTo(CharacterAt(e.position), select: Shift);
    }
    public void OnPointerClick(PointerEvent e) { }
    public void OnDrag(PointerEvent e) { if (isFocused) MoveTo(CharacterAt(e.position), select: true); }

    internal override void FocusChanged(bool now)
    {
        base.FocusChanged(now);
        if (!now) { anchor = caret; onEndEdit.Invoke(text_); }
        else if (Focus.visible) SelectAll(); // entered by key: typing replaces the value
        Show();
    }

    internal void Type(int character)
    {
        if (!IsInteractable()) return;
        Enter(new Rune(character).ToString());
    }

    internal bool HandleKey(KeyCode key)
    {
        if (keyHandler?.Invoke(key) == true) return true;
        bool command = Input.GetKey(KeyCode.LeftControl) || Input.GetKey(KeyCode.RightControl) || Input.GetKey(KeyCode.LeftMeta);
        switch (KeyboardLayout.Printed(key))
        {
            case KeyCode.LeftArrow: MoveTo(anchor != caret && !Shift ? First : command ? WordStart() : Before(caret), Shift); break;
            case KeyCode.RightArrow: MoveTo(anchor != caret && !Shift ? Last : command ? WordEnd() : After(caret), Shift); break;
            case KeyCode.Home: MoveTo(0, Shift); break;
            case KeyCode.End: MoveTo(text_.Length, Shift); break;
            case KeyCode.Backspace: if (anchor == caret) anchor = command ? WordStart() : Before(caret); Insert(""); break;
            case KeyCode.Delete: if (anchor == caret) anchor = command ? WordEnd() : After(caret); Insert(""); break;
            case KeyCode.A when command: SelectAll(); break;
            case KeyCode.C when command: Clipboard.text = text_[First..Last]; break;
            case KeyCode.X when command: if (anchor != caret) { Clipboard.text = text_[First..Last]; Insert(""); } break;
            case KeyCode.V when command: Enter(Clipboard.text); break;
            case KeyCode.Enter or KeyCode.NumpadEnter: Commit(); return false;
            case KeyCode.Escape or KeyCode.Tab or KeyCode.UpArrow or KeyCode.DownArrow: return false;
        }
        return true;
    }

    /// <summary>After Enter the field acts as if newly focused, so that typing replaces its value.</summary>
    private void Commit()
    {
        onEndEdit.Invoke(text_);
        committed = true;
        if (selectAllOnFocus) SelectAll();
    }

    private static bool Shift => Input.GetKey(KeyCode.LeftShift) || Input.GetKey(KeyCode.RightShift);
    private int First => Math.Min(anchor, caret);
    private int Last => Math.Max(anchor, caret);
    // Surrogate pairs are never split.
    private int Before(int index) => index >= 2 && char.IsLowSurrogate(text_[index - 1]) ? index - 2 : Math.Max(0, index - 1);
    private int After(int index) => index + 1 < text_.Length && char.IsHighSurrogate(text_[index]) ? index + 2 : Math.Min(text_.Length, index + 1);
    private int WordStart()
    {
        int index = caret;
        while (index > 0 && text_[index - 1] == ' ') index--;
        while (index > 0 && text_[index - 1] != ' ') index--;
        return index;
    }
    private int WordEnd()
    {
        int index = caret;
        while (index < text_.Length && text_[index] != ' ') index++;
        while (index < text_.Length && text_[index] == ' ') index++;
        return index;
    }

    private void Enter(string added)
    {
        Insert(added);
        if (accepts is not null && added.Any(c => !char.IsControl(c) && !accepts(c))) onRefused.Invoke();
    }

    /// <summary>Replaces the selection with the text. Text of which nothing is accepted changes nothing.</summary>
    private void Insert(string added)
    {
        bool deletes = added.Length == 0;
        string before = text_[..First], after = text_[Last..];
        added = Sanitize(added, characterLimit > 0 ? characterLimit - before.Length - after.Length : 0);
        if (characterLimit > 0 && before.Length + after.Length >= characterLimit) added = "";
        if (added.Length == 0 && (anchor == caret || !deletes)) return;
        text_ = before + added + after;
        caret = anchor = before.Length + added.Length;
        Show();
        onValueChanged.Invoke(text_);
    }

    private string Sanitize(string value, int limit)
    {
        var kept = new StringBuilder();
        foreach (char c in value) if (!char.IsControl(c) && (accepts is null || accepts(c))) kept.Append(c);
        if (limit > 0 && kept.Length > limit) kept.Length = char.IsHighSurrogate(kept[limit - 1]) ? limit - 1 : limit;
        return kept.ToString();
    }

    private void SelectAll()
    {
        (anchor, caret) = (0, text_.Length);
        Show();
    }

    private void MoveTo(int index, bool select)
    {
        caret = index;
        if (!select) anchor = caret;
        Show();
    }

    private int CharacterAt(Vector2 point)
    {
        if (label is null) return 0;
        float x = label.rectTransform.ScreenToLocal(point).X;
        int nearest = 0;
        for (int index = 0; index < text_.Length;)
        {
            index = After(index);
            if (MathF.Abs(label.CaretX(index) - x) < MathF.Abs(label.CaretX(nearest) - x)) nearest = index;
        }
        return nearest;
    }

    private void Show()
    {
        blinkStart = Time.unscaledTimeAsDouble;
        if (placeholder is not null) placeholder.enabled = text_.Length == 0;
        if (label is null) return;
        label.text = text_;
        KeepCaretInView();
        float from = label.CaretX(First), to = label.CaretX(Last), at = label.CaretX(caret);
        if (selectionMark is not null) { selectionMark.enabled = isFocused && from != to; Put(selectionMark, from, to - from); }
        if (caretMark is not null) { caretMark.enabled = isFocused; Put(caretMark, at, 2); }

        void Put(Plate mark, float x, float width)
        {
            // The caret and selection are children of the label, positioned from its left edge.
            mark.rectTransform.anchoredPosition = new(x - label!.rectTransform.rect.Min.X, 0);
            mark.rectTransform.SetWidth(width);
        }
    }

    /// <summary>Scrolls text that is wider than the field, so that the caret stays visible.</summary>
    private void KeepCaretInView()
    {
        RectTransform textRect = label!.rectTransform;
        if (textRect.parent is not RectTransform window) return;
        float at = label.CaretX(caret) - textRect.rect.Min.X, visibleWidth = window.width - 4;
        scrolled = Math.Clamp(scrolled, at - visibleWidth, at);
        scrolled = Math.Clamp(scrolled, 0, MathF.Max(0, label.preferredSize.X - visibleWidth));
        textRect.anchoredPosition = textRect.anchoredPosition with { X = -scrolled };
    }
}
