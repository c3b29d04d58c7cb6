namespace NetworkMessage;

public partial class StuffData
{
    /// <summary>So much of a thing that goes by its template's id.</summary>
    public static StuffData Of(EStuffType type, int templateId, long amount) =>
        new()
        {
            type = type,
            templateId = templateId,
            amount = amount,
        };
}
