using System.Numerics;

namespace Verdanth;

/// <summary>Base of everything in the interface that floats at a troop's figures.</summary>
public abstract class UITroopFloatingBase : UIFloatingTypeBase<Troop>
{
    // From an ordinary troop's middle up to its highest head, in canvas units.
    private const float UsualTop = 72;

    // From an ordinary troop's middle down to its lowest feet, in canvas units.
    private const float UsualDepth = 44;

    protected FieldObjectTroop? Data => Floatable?.TroopObjectData;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected static bool IsInAdventure => FieldManager.Instance.GetCurrFieldType() == EClientFieldType.Adventure;

    protected static bool IsAdventureIn(EAdventureFieldState state) =>
        FieldManager.Instance.GetCurrFieldStateMachine()?.GetCurrTransitionableName() == Enum.GetName(state);

    /// <summary>1 when this is above the figures, -1 when it is below them, and 0 when it need not keep clear of them.</summary>
    protected virtual int Side => 0;

    // Moves this up or down, away from the figures, when the troop reaches farther than an ordinary one, such as a long column.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Side == 0 || Lens.Main is not { } lens || Floatable?.FindCover(lens) is not { } cover)
            return point;
        var middle = lens.ToScreen(Floatable.Centre.Position).Y;
        var reach = Side > 0 ? cover.Max.Y - middle - UsualTop * unit : middle - cover.Min.Y - UsualDepth * unit;
        return point + new Vector2(0, Side * MathF.Max(0, reach));
    }

    protected bool IsSelected => Data is { } troop && TroopManager.Instance.IsSelected(troop.ObjectId);

    protected bool IsGrabbed => Data is { } troop && TroopManager.Instance.IsGrabbed(troop.ObjectId);

    protected Color NameColor => UIFloatingResource.Instance.GetTroopNameColor(RelationshipHelper.GetShownRelationship(Data));

    /// <summary>Calls `changed` whenever the troop is selected or deselected.</summary>
    protected void ListenToSelection(Lifetime until, Action changed) => Data?.OnSelectionChanged.Listen(until, changed);

    /// <summary>Calls `changed` whenever the troop's name or its relationship to the player may have changed.</summary>
    protected void ListenToOwner(Lifetime until, Action changed)
    {
        if (Data is not { } troop)
            return;
        troop.OnRelationShipChanged.Listen(until, _ => changed());
        troop.OnAllianceIdChanged.Listen(until, _ => changed());
        troop.OnMoveTargetChanged.Listen(until, _ => changed());
        troop.OnChangeCharacterName.Listen(until, _ => changed());
        troop.OnBattleStarted.Listen(until, _ => changed());
        troop.OnBattleEnded.Listen(until, _ => changed());
    }
}
