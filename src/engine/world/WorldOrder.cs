namespace Engine;

/// <summary>
/// A thing's place in the order in which the world is drawn: layer, order, then the larger y first, then age. Parts of a `WorldGroup` share
/// the group's place and have an order of their own in it.
/// </summary>
internal readonly struct WorldOrder : IComparable<WorldOrder>
{
    private readonly ulong _layer,
        _place,
        _part;

    public WorldOrder(int layer, int order) => _layer = Place(layer, order);

    public WorldOrder(int layer, int order, float y, int age)
        : this(layer, order) => _place = (ulong)~Rising(y) << 32 | (uint)age;

    public WorldOrder(in WorldOrder group, int order, int age)
    {
        _layer = group._layer;
        _place = group._place;
        _part = (ulong)(order ^ int.MinValue) << 32 | (uint)age;
    }

    /// <summary>Whether it is drawn before a canvas of that layer and order.</summary>
    public bool ComesUpTo(in WorldOrder canvas) => _layer <= canvas._layer;

    public int CompareTo(WorldOrder other)
    {
        if (_layer != other._layer)
            return _layer < other._layer ? -1 : 1;
        if (_place != other._place)
            return _place < other._place ? -1 : 1;
        return _part.CompareTo(other._part);
    }

    private static ulong Place(int layer, int order) => (ulong)(uint)layer << 32 | (uint)(order ^ int.MinValue);

    // Bits that rise with the number.
    private static uint Rising(float value)
    {
        var bits = BitConverter.SingleToUInt32Bits(value);
        return (bits & 0x80000000) != 0 ? ~bits : bits | 0x80000000;
    }
}
