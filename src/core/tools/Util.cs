using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;

namespace Verdanth;

/// <summary>What needs no class of its own. Numbers and dates are read the same way on every device.</summary>
public static partial class Util
{
    /// <summary>Bears spaces, signs, parentheses, group separators and exponents.</summary>
    public static bool TryParse<T>(string? input, out T value)
        where T : struct, INumberBase<T> => T.TryParse(input, NumberStyles.Any, CultureInfo.InvariantCulture, out value);

    public static bool TryParse(string? input, out DateTime value) =>
        DateTime.TryParse(input, CultureInfo.InvariantCulture, DateTimeStyles.None, out value);

    [Listed]
    public static bool MultiSingletonInitializeCheck(params SingletonProperties[] targets) =>
        targets.Length > 0
            ? targets.All(target => target.DoneInitialize)
            : throw new ArgumentException("Contidition check targets not found");

    [Listed]
    public static bool IsPointerOverUIObject(Vector2 screenPosition) => Hits.First(screenPosition) is not null;

    /// <summary>The part of the screen that nothing covers, from 0 to 1.</summary>
    public static Area GetSafeAreaViewportRect() => Screen.SafeArea;

    /// <summary>The numbers below count, shuffled.</summary>
    public static int[] RandomIndex(int count)
    {
        var order = new int[count];
        for (var i = 0; i < count; i++)
            order[i] = i;
        for (var i = count - 1; i > 0; i--)
        {
            var other = Chance.Below(i + 1);
            (order[i], order[other]) = (order[other], order[i]);
        }
        return order;
    }
}

public static class JsonExtension
{
    private static readonly JsonSerializerOptions Strict = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>
    /// False for text that is no JSON or has a member that the type lacks: a service's error answer is told from its result by this.
    /// </summary>
    public static bool TryParseJson<T>(this string obj, out T? result)
    {
        result = default;
        try
        {
            result = JsonSerializer.Deserialize<T>(obj, Strict);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
