using NetworkMessage;

namespace Verdanth;

/// <summary>The view of a scout or a carriage: one figure.</summary>
public sealed class ErrandTroop : Troop
{
    protected override TroopAppearance MakeAppearance() =>
        new TroopAppearanceSingle(
            this,
            (FieldObjectData as FieldObjectScoutTroop)?.Node?.AnimationKey
                ?? (FieldObjectData as FieldObjectAssistCarriage)?.Node?.AnimationKey
        );
}
