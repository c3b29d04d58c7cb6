using System.Numerics;

namespace Engine;

/// <summary>
/// The sizes of many rows, each of which can change. It finds in a few steps where a row begins, and which row lies at a given distance
/// from the first one's start.
/// </summary>
internal sealed class RowSizes
{
    // A Fenwick tree: `_sums[i]` adds up the sizes of the last rows before row i, as many as the lowest set bit of i says.
    private double[] _sums = [0];
    private float[] _sizes = [];

    public int Count { get; private set; }

    public double Total => Start(Count);

    public float this[int index]
    {
        get => _sizes[index];
        set
        {
            double change = value - _sizes[index];
            if (change == 0)
                return;
            _sizes[index] = value;
            for (var i = index + 1; i <= Count; i += i & -i)
                _sums[i] += change;
        }
    }

    /// <summary>Gives all rows the same size.</summary>
    public void Reset(int count, float size)
    {
        if (count > _sizes.Length)
        {
            _sizes = new float[count];
            _sums = new double[count + 1];
        }
        Count = count;
        Array.Fill(_sizes, size, 0, count);
        for (var i = 1; i <= count; i++)
            _sums[i] = (double)size * (i & -i);
    }

    /// <summary>Returns where a row begins: the sum of all sizes before it.</summary>
    public double Start(int index)
    {
        var sum = 0.0;
        for (var i = index; i > 0; i -= i & -i)
            sum += _sums[i];
        return sum;
    }

    /// <summary>Returns the row at a distance from the start; beyond the ends, the first or last one.</summary>
    public int At(double distance)
    {
        var index = 0;
        for (var step = (int)BitOperations.RoundUpToPowerOf2((uint)Count + 1) >> 1; step > 0; step >>= 1)
        {
            if (index + step > Count || _sums[index + step] > distance)
                continue;
            index += step;
            distance -= _sums[index];
        }
        return Math.Clamp(index, 0, Math.Max(0, Count - 1));
    }
}
