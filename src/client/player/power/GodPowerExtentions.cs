using DataCenter;
using NetworkMessage;
using OBase.SharedRule;

namespace Verdanth;

/// <summary>How strong one thing makes its owner.</summary>
public static class GodPowerExtentions
{
    private static IDataTables Tables => DataContext.Tables;

    [Listed]
    public static ResearchGodPower CreateGodPower(this NetworkMessage.ResearchData research) =>
        new(
            Tables.Research.GetDataNodeByIndex(research.templateId) is { } row
                ? Tables.ResearchLevel.GetDataNode(row.Id, research.level)?.GodPower ?? 0
                : 0
        );
}
