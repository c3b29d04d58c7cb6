namespace Engine;

/// <summary>The random generator that the game's code shares. A test can set its seed.</summary>
public static class Chance
{
    private static Random _random = new();

    public static void Seed(int seed) => _random = new Random(seed);

    public static int Below(int limit) => limit <= 0 ? 0 : _random.Next(limit);

    /// <summary>Returns a number from `from` up to, but without, `to`.</summary>
    public static int Between(int from, int to) => to <= from ? from : _random.Next(from, to);

    public static float Between(float from, float to) => from + _random.NextSingle() * (to - from);

    public static float Unit() => _random.NextSingle();

    public static T Of<T>(IReadOnlyList<T> list) => list[_random.Next(list.Count)];
}
