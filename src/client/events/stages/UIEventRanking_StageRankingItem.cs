using DataCenter;

namespace Verdanth;

/// <summary>The player's rank in one stage, or in all of them together.</summary>
public sealed class UIEventRanking_StageRankingItem : UIWidget
{
    private Label? _txtmStageCount;
    private Label? _txtmRankingCount;

    /// <summary>Stage 0 stands for all stages together, and rank 0 for no rank.</summary>
    public void SetItemData(int stage, int rank)
    {
        _txtmStageCount.SetTextSafe(stage == 0 ? StringTable.GetUIString("EventStageRanking_Total") : $"{stage}");
        _txtmRankingCount.SetTextSafe(rank > 0 ? $"{rank}" : "-");
    }
}
