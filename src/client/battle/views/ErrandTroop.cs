using System.Numerics;

namespace Verdanth;

/// <summary>The view of a scout or a carriage: one figure.</summary>
public sealed class ErrandTroop : Troop
{
    // How far before a pass and behind it the figure looks for the gate, in map units.
    private const float GateReach = 12;

    // Whether the figure is drawn beside its way: it waits before a memorial, or comes out of a city.
    private bool _isAside;

    // Whether the figure goes through the gate of a pass.
    private bool _isInPass;

    protected override void CreateAppearance(FieldObjectTroop troop, Lifetime until)
    {
        base.CreateAppearance(troop, until);
        _isAside = _isInPass = false;
        MoveModel(Vector2.Zero);
        troop.OnTroopUpdate.Listen(until, Follow);
    }

    private void Follow(float seconds)
    {
        if (TroopObjectData is not { } troop)
            return;
        if (UsesGate(seconds))
        {
            _isAside = LookedAtCity is null;
            LeavePass();
            Head(Vector2.Zero);
            return;
        }
        if (MarchWays.Instance.Find(troop) is not { } way)
        {
            LeavePass();
            // A scout that has arrived stays where its way has ended, and does not move onto a city's roofs.
            if (troop is FieldObjectScoutTroop { ScoutState: EScoutState.Waiting } && FindMemorial() is { } memorial)
            {
                MoveModel(memorial.FindWayOut(GetWorldPosition(), -Vector2.UnitY, Vector2.Zero));
                _isAside = true;
            }
            return;
        }
        if (_isAside)
            MarchWays.Instance.SetOut(troop, MathUtil.SwizzleXY(Model.Position), 0);
        _isAside = false;
        var place = GetWorldPosition();
        var along = way.Measure(place);
        MoveModel(way.PlaceAt(along) - place);
        Head(way.AheadAt(along));
        if (way.FindBridge(along, GateReach) is { IsGate: true } gate && TroopAppearance?.Leader is { } man)
        {
            _isInPass = true;
            BattleTroop.GoThroughGate(man, gate, gate.Measure(man.InRank).Along);
        }
        else
            LeavePass();
    }

    private void LeavePass()
    {
        if (_isInPass)
            TroopAppearance?.Leader?.LeaveFile();
        _isInPass = false;
    }

    // Returns the memorial on which the server has put the troop; null for none.
    private MemorialPlace? FindMemorial()
    {
        foreach (var view in FieldObjectManager.Instance.Views)
            if (
                view is MemorialPlace memorial
                && Vector2.Distance(memorial.GetWorldPosition(), GetWorldPosition()) < memorial.CollisionRadius
            )
                return memorial;
        return null;
    }

    // Returns the city to which a carriage brings goods, or where it has just left them.
    protected override City? FindVisitedCity()
    {
        if (TroopObjectData is not FieldObjectAssistCarriage carriage)
            return null;
        if (carriage.AssistCarriageState == EAssistCarriageState.MoveToTarget)
            return FieldObjectManager.Instance.GetFieldObject(carriage.MoveTargetObjectId) as City;
        if (carriage is not { AssistCarriageState: EAssistCarriageState.DoAssist, MovePath: [var start, ..] })
            return null;
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is City city && city.MeasureFromMiddle(start) < 1)
                return city;
        return null;
    }

    protected override TroopAppearance MakeAppearance() =>
        new TroopAppearanceSingle(
            this,
            (FieldObjectData as FieldObjectScoutTroop)?.Node?.AnimationKey
                ?? (FieldObjectData as FieldObjectAssistCarriage)?.Node?.AnimationKey
        );
}
