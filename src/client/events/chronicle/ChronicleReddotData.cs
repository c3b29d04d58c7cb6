/*
 * Keeps the stage numbers behind the chronicle's badge. HasChronicleReddot reads Count when it is
 * evaluated, so the set is changed before Refresh is called.
 */
namespace Verdanth;

/// <summary>The stages of the chronicle whose reward can be claimed.</summary>
public sealed class ChronicleReddotData
{
    private readonly HashSet<int> _receiveableStageNumList = [];

    public int Count => _receiveableStageNumList.Count;

    public void Update(IEnumerable<int> stageNumbers)
    {
        _receiveableStageNumList.Clear();
        _receiveableStageNumList.UnionWith(stageNumbers);
        Refresh();
    }

    public void Add(int stageNumber)
    {
        // The set's Add returns false for a number it already holds, so a repeated message causes
        // no refresh.
        if (_receiveableStageNumList.Add(stageNumber))
            Refresh();
    }

    public void Remove(int stageNumber)
    {
        if (_receiveableStageNumList.Remove(stageNumber))
            Refresh();
    }

    private static void Refresh() => ReddotManager.Instance.Refresh(ReddotTagHelper.ChronicleReddotTag);
}
