using System.Linq.Expressions;

namespace Verdanth;

/// <summary>
/// A text with an object's members in braces, such as "Lv.{p.Level} {p.Name}". The pattern is read once and can then be filled in for many
/// objects.
/// </summary>
[Listed]
public sealed class PatternString<T>
{
    private readonly string _pattern;
    private readonly Func<T, object?>[] _parts;

    public PatternString(string pattern)
    {
        ArgumentNullException.ThrowIfNull(pattern);
        _pattern = pattern;
        _parts = [.. PatternString.Split(pattern).Select(part => part.Kind == PatternString.PART_TEXT ? _ => part.Text : Bind(part.Text))];
    }

    public string Tranform(T instance)
    {
        if (instance is null)
            throw new ArgumentNullException(nameof(instance));
        return string.Concat(_parts.Select(part => part(instance)));
    }

    public override string ToString() => _pattern;

    private static Func<T, object?> Bind(string expression)
    {
        var p = Expression.Parameter(typeof(T), "p");
        var names = expression.Split('.', StringSplitOptions.TrimEntries);
        if (names[0] != p.Name)
            throw new FormatException($"'{expression}' does not begin with '{p.Name}'.");
        var value = names.Skip(1).Aggregate((Expression)p, Expression.PropertyOrField);
        return Expression.Lambda<Func<T, object?>>(Expression.Convert(value, typeof(object)), p).Compile();
    }
}

[Listed]
public static class PatternString
{
    public const int PART_TEXT = 0;
    public const int PART_EXPR = 1;

    /// <summary>
    /// Fills in the pattern for one object. The pattern is read at each call: for several objects, keep a `PatternString` with a type.
    /// </summary>
    public static string TransformPattern<T>(string pattern, T instance) => new PatternString<T>(pattern).Tranform(instance);

    /// <summary>
    /// Splits a pattern into its texts and expressions, in order. Braces with fewer than two characters between them are dropped.
    /// </summary>
    public static IEnumerable<(int Kind, string Text)> Split(string pattern)
    {
        var (start, level) = (0, 0);
        for (var i = 0; i < pattern.Length; i++)
        {
            if (pattern[i] == '{')
            {
                level++;
                if (level > 1)
                    continue;
                if (i > start)
                    yield return (PART_TEXT, pattern[start..i]);
                start = i;
            }
            else if (pattern[i] == '}')
            {
                if (level == 0)
                    throw new InvalidOperationException($"Unopened expression ends at position {i} in '{pattern}'.");
                level--;
                if (level > 0)
                    continue;
                if (i - start >= 3)
                    yield return (PART_EXPR, pattern[(start + 1)..i]);
                start = i + 1;
            }
        }
        if (level > 0)
            throw new InvalidOperationException($"Unterminated expression at position {start} in '{pattern}'.");
        if (start < pattern.Length)
            yield return (PART_TEXT, pattern[start..]);
    }
}
