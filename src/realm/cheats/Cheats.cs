using System.Globalization;
using System.Reflection;

namespace Realm;

/// <summary>
/// The cheat commands that the features have added. Arguments are read and checked here, by the types that a command takes.
/// </summary>
public sealed class Cheats
{
    private readonly Dictionary<string, Delegate> _commands = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<string> Names => _commands.Keys;

    internal void Add(string name, Delegate run) => _commands.Add(name, run);

    /// <summary>
    /// Runs a command and returns its answer. Blanks or commas separate the arguments. Throws `CommandRefused`, without doing anything, if
    /// they don't fit.
    /// </summary>
    public string Run(Player player, string name, string arguments)
    {
        if (!_commands.TryGetValue(name, out var run))
            throw new CommandRefused($"There is no command '{name}'.");
        var wanted = run.Method.GetParameters()[1..];
        var words = arguments.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length > wanted.Length || words.Length < wanted.Count(one => !one.IsOptional))
            throw new CommandRefused($"{name} takes {wanted.Length} arguments: {string.Join(" ", wanted.Select(one => one.Name))}");
        List<object?> values = [player];
        foreach (var (word, parameter) in words.Zip(wanted))
        {
            if (Read(word, parameter.ParameterType) is not { } value)
                throw new CommandRefused($"{name}: '{word}' won't do for {parameter.Name}.");
            values.Add(value);
        }
        values.AddRange(wanted[words.Length..].Select(one => one.DefaultValue));
        var answer = run.Method.Invoke(run.Target, BindingFlags.DoNotWrapExceptions, null, [.. values], null);
        return answer as string ?? $"{name} {arguments}".Trim() + ": done.";
    }

    // Returns the word as a value of the type; null if it isn't one. Numbers can't be negative or larger than a player can have.
    private static object? Read(string word, Type type)
    {
        if (type == typeof(string))
            return word;
        if (type == typeof(bool))
            return bool.TryParse(word, out var flag) ? flag : null;
        if (type.IsEnum)
            return Enum.TryParse(type, word, ignoreCase: true, out var member) && Enum.IsDefined(type, member) ? member : null;
        var style = type == typeof(float) || type == typeof(double) ? NumberStyles.AllowDecimalPoint : NumberStyles.None;
        if (!decimal.TryParse(word, style, CultureInfo.InvariantCulture, out var number) || number > WalletFeature.Most)
            return null;
        return Convert.ChangeType(number, type, CultureInfo.InvariantCulture);
    }
}
