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
        MoveModel(Vector2.Zero);
        troop.OnTroopUpdate.Listen(until, Follow);
    }

    private void Follow(float seconds)
    {
        if (UsesGate(seconds) || TroopObjectData is not { } troop)
            return;
        // A scout that has arrived stays where its way has ended, and does not move onto a city's roofs.
        if (MarchWays.Instance.Find(troop) is not { } way)
            return;
        var place = GetWorldPosition();
        var along = way.Measure(place);
        MoveModel(way.PlaceAt(along) - place);
        Head(way.AheadAt(along));
    }

    protected override TroopAppearance MakeAppearance() =>
        new TroopAppearanceSingle(
            this,
            (FieldObjectData as FieldObjectScoutTroop)?.Node?.AnimationKey
                ?? (FieldObjectData as FieldObjectAssistCarriage)?.Node?.AnimationKey
        );
}
