using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The six numbers of a side, a troop or a kind of soldier.</summary>
public sealed class UIBattleCounts : Component
{
    // What counts stands out.
    private const float Pale = 0.45f;

    /// <summary>In the order of `SetData`.</summary>
    private List<Label> _counts = [];

    /// <summary>The rows' names, which are as pale as their counts. A table has none.</summary>
    private List<Label> _rows = [];

    /// <summary>Bars beneath the counts: how much of the whole each is. A table has none.</summary>
    private List<Picture> _shares = [];

    public void SetData(long start, long heal, long dead, long heavyDamaged, long slightDamaged, long end)
    {
        long[] counts = [start, heal, dead, heavyDamaged, slightDamaged, end];
        foreach (var (share, count) in _shares.Zip(counts))
            share.Amount = start == 0 ? 0 : (float)count / start;
        foreach (var (label, count) in _counts.Zip(counts))
        {
            label.Text = count.ToThousandSeperated();
            Fade(label, count);
        }
        foreach (var (label, count) in _rows.Zip(counts))
            Fade(label, count);
    }

    private static void Fade(Label label, long count) => label.Color = label.Color.WithAlpha(count == 0 ? Pale : 1);

    public void SetSums(List<SoldierDetailSchema> kinds) =>
        SetData(
            kinds.Sum(static one => one.start),
            kinds.Sum(static one => one.heal),
            kinds.Sum(static one => one.dead),
            kinds.Sum(static one => one.heavyDamaged),
            kinds.Sum(static one => one.slightDamaged),
            kinds.Sum(static one => one.end)
        );
}
