using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows how many soldiers there were before a fight, were healed, killed, badly or slightly wounded, and were left. The numbers are those
/// of a side, a troop or one kind of soldier.
/// </summary>
public sealed class UIBattleCounts : Component
{
    // The opacity of a number that is 0, so that the others stand out.
    private const float ZeroOpacity = 0.45f;

    // In the order of the parameters of `SetData`.
    private List<Label> _counts = [];

    // The labels beside the numbers, which fade with the numbers; none where the numbers are part of a table.
    private List<Label> _rows = [];

    // Bars below the numbers, each filled to the number's fraction of `start`; none where the numbers are part of a table.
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

    private static void Fade(Label label, long count) => label.Color = label.Color.WithAlpha(count == 0 ? ZeroOpacity : 1);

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
