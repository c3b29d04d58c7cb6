namespace Engine;

/// <summary>
/// An object's position in the order in which the world is drawn: by layer, by order, the larger y first, then by age. Parts of a
/// `WorldGroup` share the group's position and are ordered among themselves.
/// </summary>
internal readonly struct WorldOrder : IComparable<WorldOrder>
{
    private readonly ulong _layer,
        _place,
        _part;

    public WorldOrder(int layer, int order) => _layer = Place(layer, order);

    public WorldOrder(int layer, int order, float y, int age)
        : this(layer, order) => _place = (ulong)~SortableBits(y) << 32 | (uint)age;

    public WorldOrder(in WorldOrder group, int order, int age)
    {
        _layer = group._layer;
        _place = group._place;
        _part = (ulong)(order ^ int.MinValue) << 32 | (uint)age;
    }

    /// <summary>
    /// Whether the canvas covers an object with this place in the drawing order. Only the layers count; on the same layer the canvas covers
    /// the object.
    /// </summary>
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

    // Returns bits that sort as the numbers do, also below 0.
    private static uint SortableBits(float value)
    {
        var bits = BitConverter.SingleToUInt32Bits(value);
        return (bits & 0x80000000) != 0 ? ~bits : bits | 0x80000000;
    }
}
