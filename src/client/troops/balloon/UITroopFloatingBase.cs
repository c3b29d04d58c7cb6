using Engine;

namespace Verdanth;

/// <summary>What floats at a troop's figures.</summary>
public abstract class UITroopFloatingBase : UIFloatingTypeBase<Troop>
{
    protected FieldObjectTroop? Data => Floatable?.TroopObjectData;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected static bool IsInAdventure => FieldManager.Instance.GetCurrFieldType() == EClientFieldType.Adventure;

    protected static bool IsAdventureIn(EAdventureFieldState state) =>
        FieldManager.Instance.GetCurrFieldStateMachine()?.GetCurrTransitionableName() == state.ToString();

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
