using DataCenter;
using OBase.SharedRule;

namespace Verdanth;

/// <summary>Calculates how much a single thing adds to the combat power.</summary>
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
