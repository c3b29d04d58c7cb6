using System.Globalization;

namespace Verdanth;

/// <summary>
/// The parameter of a script's action: fields between commas, found by their index or written as `key:value`. A number or flag that cannot
/// be read is 0 or false.
/// </summary>
public readonly struct TutorialParameter(string? text)
{
    public string Text { get; } = text ?? "";
    public string[] Fields { get; } = (text ?? "").Split(',', StringSplitOptions.TrimEntries);

    public string this[int place] => Fields.ElementAtOrDefault(place) ?? "";
    public string this[string key] =>
        Array.Find(Fields, field => field.StartsWith($"{key}:", StringComparison.Ordinal))?[(key.Length + 1)..] ?? "";

    public float Number(int place, float otherwise = 0) => Read(this[place]) ?? otherwise;

    public float Number(string key) => Read(this[key]) ?? 0;

    public int Whole(int place) => (int)Whole64(this[place]);

    public long Id(string key) => Whole64(this[key]);

    public bool Flag(int place) => IsTrue(this[place]);

    public bool Flag(string key) => IsTrue(this[key]);

    public T Name<T>(int place)
        where T : struct, Enum => Enum.Parse<T>(this[place], ignoreCase: true);

    /// <summary>Returns a field as a name of the enumeration; `otherwise` when there is no such name. Letter case counts.</summary>
    public T Name<T>(int place, T otherwise)
        where T : struct, Enum => Enum.TryParse<T>(this[place], out var one) ? one : otherwise;

    /// <summary>Returns all fields that are names of the enumeration.</summary>
    public List<T> Names<T>()
        where T : struct, Enum =>
        [.. Fields.Select(static field => Enum.TryParse<T>(field, ignoreCase: true, out var one) ? one : (T?)null).OfType<T>()];

    private static bool IsTrue(string field) => bool.TryParse(field, out var flag) && flag;

    private static long Whole64(string field) =>
        long.TryParse(field, NumberStyles.Any, CultureInfo.InvariantCulture, out var whole) ? whole : 0;

    private static float? Read(string field) =>
        float.TryParse(field, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? number : null;
}
