using DataCenter;

namespace Verdanth;

/// <summary>The name and description of a civilization's bonus, under a heading.</summary>
public sealed class UICivilizationBuffBlock : UIWidget
{
    private Label? _title,
        _buffName,
        _buffDescription;

    public void SetData(string? title, DataCenter.CivilizationBasic.DataNode row)
    {
        _title.SetTextSafe(title);
        _buffName.SetTextSafe(StringTable.GetCivilizationBuffNameString(row.Id.ToString()));
        _buffDescription.SetTextSafe(StringTable.GetCivilizationBuffDescString(row.Id.ToString()));
    }
}
