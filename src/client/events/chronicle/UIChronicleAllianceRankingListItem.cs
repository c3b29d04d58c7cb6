using DataCenter;

namespace Verdanth;

/// <summary>One alliance in a stage's ranking. One that has disbanded since has no name.</summary>
public sealed class UIChronicleAllianceRankingListItem : UIWidget
{
    private UIRankMarker? _marker;
    private Label? _name;
    private Label? _achievement;

    public void SetData(ChronicleRankingInfo one)
    {
        _marker?.Show(one.rank, one.rank > 0 ? $"{one.rank}" : "-");
        _name.SetTextSafe(string.IsNullOrEmpty(one.name) ? StringTable.GetUIString("Chronicle_DisbandmentAllianceNotice") : one.name);
        _achievement.SetTextSafe(one.achieveAmount.ToThousandSeperated());
    }
}
