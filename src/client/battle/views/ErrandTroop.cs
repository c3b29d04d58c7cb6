using System.Numerics;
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
        if (UsesGate(seconds) || TroopObjectData is not { } troop)
            return;
        var (way, place) = (MarchWays.Instance.Find(troop), GetWorldPosition());
        var along = way?.Measure(place) ?? 0;
        MoveModel(way is null ? Vector2.Zero : way.PlaceAt(along) - place);
        Head(way?.AheadAt(along) ?? Vector2.Zero);
    }

    protected override TroopAppearance MakeAppearance() =>
        new TroopAppearanceSingle(
            this,
            (FieldObjectData as FieldObjectScoutTroop)?.Node?.AnimationKey
                ?? (FieldObjectData as FieldObjectAssistCarriage)?.Node?.AnimationKey
        );
}
