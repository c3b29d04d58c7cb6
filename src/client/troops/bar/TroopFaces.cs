using DataCenter;

namespace Verdanth;

/// <summary>Finds the round portraits of troops, and shows health gauges.</summary>
public static class TroopFaces
{
    /// <summary>Returns a commander's portrait; null for an id without a row.</summary>
    public static Sprite? OfCommander(int templateId) =>
        DataContext.Tables.CommanderBasic.GetDataNodeByIndex(templateId) is { } row
            ? CommanderResource.Instance.FindPortrait($"{row.FacePortraitPath}-round")
            : null;

    /// <summary>Returns the portrait of the troop's commander, or the picture for scouts or carriages.</summary>
    public static Sprite? Of(FieldObjectTroop troop) =>
        troop.FieldObjectType switch
        {
            EFieldObjectType.Scout => StuffUtil.FindIcon("scout"),
            EFieldObjectType.AssistCarriage => StuffUtil.FindIcon("carriage"),
            _ => OfCommander(troop.PrimaryCommanderId),
        };

    /// <summary>Shows a ratio from 0 to 1 as the gauge's length and colour.</summary>
    public static void ShowHealth(this Picture gauge, float ratio)
    {
        gauge.Amount = Math.Clamp(ratio, 0, 1);
        gauge.Color = TroopResource.Instance.FindCountColor(ratio);
    }
}
