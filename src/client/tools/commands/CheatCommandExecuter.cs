using System.Globalization;
using System.Reflection;

namespace Verdanth;

/// <summary>Runs a line such as "#TargetFrame 90" on the client itself.</summary>
public static class CheatCommandExecuter
{
    /// <summary>Runs the command. When the line doesn't fit any command, a toast says so and nothing else happens.</summary>
    public static void ExecuteCommand(string commandParam)
    {
        var text = commandParam.Replace("#", "");
        var words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return;
        if (typeof(CheatCommand).GetMethod(words[0], BindingFlags.Public | BindingFlags.Static) is not { } command)
            CheatManager.Toast("Not Find Cheat Command " + text);
        else if (command.GetParameters().Length != words.Length - 1)
            CheatManager.Toast("Miss Match Parameter Count " + text);
        else if (MakeParameter(command.GetParameters(), words[1..]) is not { } values)
            CheatManager.Toast("Miss Match Parameter Type " + text);
        else
            command.Invoke(null, BindingFlags.DoNotWrapExceptions, null, values, null);
    }

    // Returns null when a word is no value of its parameter's type.
    private static object[]? MakeParameter(ParameterInfo[] parameters, string[] words)
    {
        try
        {
            var values = words
                .Zip(parameters, static (word, one) => Convert.ChangeType(word, one.ParameterType, CultureInfo.InvariantCulture))
                .ToArray();
            return values.OfType<float>().All(float.IsFinite) ? values : null;
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            return null;
        }
    }
}
