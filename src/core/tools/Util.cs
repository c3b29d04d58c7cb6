using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Verdanth;

/// <summary>Small helpers. Numbers and dates are read in the same way whatever the device's language.</summary>
public static partial class Util
{
    /// <summary>Reads a number. Spaces, signs, parentheses, group separators and exponents are allowed.</summary>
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

    /// <summary>Returns the part of the screen that the device leaves free, as fractions of the screen's size.</summary>
    public static Area GetSafeAreaViewportRect() => Screen.SafeArea;

    /// <summary>Returns the numbers from 0 to `count` - 1 in random order.</summary>
    [Listed]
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
    /// Reads an object from JSON. Returns false when the text is no JSON or has a member that the type lacks, which tells a service's error
    /// message from its result.
    /// </summary>
    [Listed]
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
