using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The round pictures that stand for troops and places.</summary>
public static class TroopFaces
{
    /// <summary>Null for an id without a row.</summary>
    public static Sprite? OfCommander(int templateId) =>
        DataContext.Tables.CommanderBasic.GetDataNodeByIndex(templateId) is { } row
            ? CommanderResource.Instance.FindPortrait($"{row.FacePortraitPath}-round")
            : null;

    /// <summary>Its commander's face; scouts and carriages have a picture of their kind.</summary>
    public static Sprite? Of(FieldObjectTroop troop) =>
        troop.FieldObjectType switch
        {
            EFieldObjectType.Scout => StuffUtil.FindIcon("scout"),
            EFieldObjectType.AssistCarriage => StuffUtil.FindIcon("carriage"),
            _ => OfCommander(troop.PrimaryCommanderId),
        };

    /// <summary>A health gauge: how full it is tells its colour too.</summary>
    public static void ShowHealth(this Picture gauge, float ratio)
    {
        gauge.Amount = Math.Clamp(ratio, 0, 1);
        gauge.Color = TroopResource.Instance.FindCountColor(ratio);
    }
}
