namespace Engine;

/// <summary>The one generator of chance, whose seed a test can set.</summary>
public static class Chance
{
    private static Random _random = new();

    public static void Seed(int seed) => _random = new Random(seed);

    public static int Below(int limit) => limit <= 0 ? 0 : _random.Next(limit);

    /// <summary>From the first number up to, but without, the second.</summary>
    public static int Between(int from, int to) => to <= from ? from : _random.Next(from, to);

    public static float Between(float from, float to) => from + _random.NextSingle() * (to - from);

    public static float Unit() => _random.NextSingle();

    public static T Of<T>(IReadOnlyList<T> list) => list[_random.Next(list.Count)];
}
