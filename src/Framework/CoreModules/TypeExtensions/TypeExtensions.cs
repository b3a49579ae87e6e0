/*
 * Adds helpers for dealing damage, reading clip lengths and turning text and reflected methods
 * into labels. The ray hit overload of SendDamage forwards to the component one. ToContent wraps
 * the result of ToText, which in turn relies on ToTitle and LettersOnly, so a change to either
 * string helper alters the labels.
 */
using System.Reflection;
using System.Text;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.CoreModules.TypeExtensions;

public static class TransformExtensions
{
    /// <returns>Whether there was something to damage.</returns>
    public static bool SendDamage(this Component component, int amount)
    {
        if (component.GetComponent<IDamageable>() is not { } target) return false;
        // The amount is passed on unchecked, and true means only that TakeDamage was called, not
        // that health fell.
        target.TakeDamage(amount);
        return true;
    }
    public static bool SendDamage(this RaycastHit hitInfo, int amount) => hitInfo.transform.SendDamage(amount);
}

public static class AnimatorExtensions
{
    /// <summary>In seconds; 0 if there is no such clip.</summary>
    public static float GetAnimationClipLength(this Animator? animator, string name) => animator.IsAlive() ? animator.GetClipLength(name) : 0;
}

public static class StringExtensions
{
    /// <summary>Capitalises the first letter and each letter that follows a non-letter.</summary>
    public static string? ToTitle(this string? source)
    {
        if (string.IsNullOrEmpty(source)) return source;
        char[] letters = source.ToCharArray();
        // Other letters keep their case, and digits count as non-letters: "fire2b mode" becomes
        // "Fire2B Mode".
        for (int i = 0; i < letters.Length; i++)
            if (i == 0 || !char.IsLetter(letters[i - 1])) letters[i] = char.ToUpperInvariant(letters[i]);
        return new(letters);
    }
    public static string LettersOnly(this string source) => string.Concat(source.Where(char.IsLetter));
}

/// <summary>A label for immediate-mode GUI tools.</summary>
public sealed record GuiLabel(string text);

public static class MethodInfoExtensions
{
    /// <summary>The method's display name.</summary>
    public static string? ToText(this MethodInfo? method, bool includeParameters)
    {
        if (method is null) return null;
        IEnumerable<string> parameters = includeParameters ? method.GetParameters().Select(p => $"{p.ParameterType.Name} {p.Name}") : [];
        // Capitals must come before stripping, which removes the word boundaries: "reload_all"
        // becomes "ReloadAll()". Digits are dropped too, so Fire1 and Fire2 share a label.
        // Parameter types show their runtime names, such as Single for float.
        return new StringBuilder(method.Name.ToTitle()!.LettersOnly()).Append('(').AppendJoin(", ", parameters).Append(')').ToString();
    }
    public static GuiLabel? ToContent(this MethodInfo? method, bool includeParameters) => method.ToText(includeParameters) is { } text ? new(text) : null;
}
