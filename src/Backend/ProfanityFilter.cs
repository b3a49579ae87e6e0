/*
 * Answers false for any text, without looking at it.
 */
namespace Tolerance.Backend;
public static class ProfanityFilter { public static bool Contains(string text) => false; }
