namespace NetworkMessage;

public partial class StuffData
{
    /// <summary>Creates a price or reward of a type that is identified by a template's id, such as an item.</summary>
    public static StuffData Of(EStuffType type, int templateId, long amount) =>
        new()
        {
            type = type,
            templateId = templateId,
            amount = amount,
        };
}
