/*
 * Creates a soldier record in one call, alive unless the caller passes another state.
 */
namespace NetworkMessage;

public partial class SoldierData
{
    public static SoldierData Of(int templateId, long amount, ESoldierState state = ESoldierState.Alive) =>
        new()
        {
            templateId = templateId,
            state = state,
            amount = amount,
        };
}
