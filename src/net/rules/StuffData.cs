namespace NetworkMessage;

public partial class StuffData
{
    public static StuffData Of(ECurrencyType type, long amount) => Of(EStuffType.Currency, (int)type, amount);

    public static StuffData Of(EPointType type, long amount) => Of(EStuffType.Point, (int)type, amount);

    /// <summary>Creates a price or reward of a type that is identified by a template's id, such as an item.</summary>
    public static StuffData Of(EStuffType type, int templateId, long amount) =>
        new()
        {
            type = type,
            templateId = templateId,
            amount = amount,
        };
}
