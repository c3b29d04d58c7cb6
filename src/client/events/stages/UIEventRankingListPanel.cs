using DataCenter;

namespace Verdanth;

/// <summary>The heading above the best players of one stage. When there are none, it says so.</summary>
public sealed class UIEventRankingListPanel : UIWidget
{
    public sealed record Heading(int Stage, bool IsEmpty, bool IsCurrent);

    private Label? _txtmSubTitle;
    private Label? _txtmEmpty;

    public static string? EmptyText(bool isRunning) =>
        isRunning
            ? StringTable.GetUIString("RankingListNotExistNoitce")
            : StringTable.GetUIString("EventStageRanking_StageRankingEmptyTimeOut");

    public void SetData(Heading heading)
    {
        _txtmSubTitle.SetTextSafe(StringTable.GetUIString($"EventStageRankingStageName_{heading.Stage}"));
        _txtmEmpty.SetTextSafe(heading.IsEmpty ? EmptyText(heading.IsCurrent) : "");
    }
}
