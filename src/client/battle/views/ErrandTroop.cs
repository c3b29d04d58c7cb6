using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The view of a scout or a carriage: one figure.</summary>
public sealed class ErrandTroop : Troop
{
    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        base.CreateAppearance(troop, until);
        troop.OnTroopUpdate.Listen(until, Follow);
    }

    private void Follow(float seconds)
    {
        if (!UsesGate(seconds) && Model.LocalPosition != default)
            MoveModel(default);
    }

    protected override TroopAppearance MakeAppearance() =>
        new TroopAppearanceSingle(
            this,
            (FieldObjectData as FieldObjectScoutTroop)?.Node?.AnimationKey
                ?? (FieldObjectData as FieldObjectAssistCarriage)?.Node?.AnimationKey
        );
}
