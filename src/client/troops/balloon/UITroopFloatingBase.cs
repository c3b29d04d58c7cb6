using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What floats at a troop's figures.</summary>
public abstract class UITroopFloatingBase : UIFloatingTypeBase<Troop>
{
    // Units of the canvas from a troop's middle to its highest head and its lowest feet.
    private const float UsualTop = 72;
    private const float UsualDepth = 44;

    protected FieldObjectTroop? Data => Floatable?.TroopObjectData;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected static bool IsInAdventure => FieldManager.Instance.GetCurrFieldType() == EClientFieldType.Adventure;

    protected static bool IsAdventureIn(EAdventureFieldState state) =>
        FieldManager.Instance.GetCurrFieldStateMachine()?.GetCurrTransitionableName() == Enum.GetName(state);

    /// <summary>1 for what is over the figures, -1 for what is below them; 0 does not mind them.</summary>
    protected virtual int Side => 0;

    // What has a side goes as much farther out as a long column reaches beyond an ordinary one.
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

    /// <summary>Calls when the troop is selected, grabbed or let go.</summary>
    protected void ListenToSelection(Lifetime until, Action changed) => Data?.OnSelectionChanged.Listen(until, changed);

    /// <summary>Calls when the troop's name or its side may have changed.</summary>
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
