namespace Verdanth;

/// <summary>
/// Whether the object belongs to the player, an ally, an enemy, somebody else or nobody. `GetRelationship` asks one check after the other,
/// and the first that is true decides.
/// </summary>
public abstract partial class FieldObjectCommon
{
    public Signal<IFieldObject> OnRelationShipChanged { get; } = new();

    public IRelationShip.ERelationshipOnwerType GetOwnerType() => IRelationShip.ERelationshipOnwerType.FieldObjectCommmon;

    public virtual ERelationship GetRelationship(bool withStay = true)
    {
        if (CheckMine(withStay))
            return ERelationship.Me;
        if (CheckAlly(withStay))
            return ERelationship.Ally;
        if (CheckEnemy(withStay))
            return ERelationship.Enemy;
        if (CheckSvSSameKingdomOpponent(withStay))
            return ERelationship.SvSSameKingdomOpponent;
        return CheckOpponent(withStay) ? ERelationship.Opponent : GetDefaultRelationship();
    }

    /// <summary>Returns the relationship of an object that `CheckMine`, `CheckAlly` and `CheckEnemy` all deny.</summary>
    protected abstract ERelationship GetDefaultRelationship();

    public virtual bool CheckMine(bool withStay) => false;

    public virtual bool CheckAlly(bool withStay) => AllianceId != 0 && AllianceManager.IsMyAlliance(AllianceId);

    /// <summary>Whether the object fights against the player or an ally.</summary>
    public virtual bool CheckEnemy(bool withStay)
    {
        if (!IsInBattle)
            return false;
        // This runs for each object in every frame. `foreach` over this list would allocate an enumerator each time, so `for` is used.
        for (var i = 0; i < Attackers.Count; i++)
        {
            if (FieldObjectContextManager.Instance.GetFieldObject(Attackers[i]) is not { } attacker)
                continue;
            // Skips the gather point where this object gathers. The point counts as belonging to this object's owner, so it says nothing
            // about whose enemy the object is.
            if (attacker is FieldObjectGatherable place && place.GatheringTroopObjectId == ObjectId)
                continue;
            if (attacker.IsOurs(withStay))
                return true;
        }
        return false;
    }

    public virtual bool CheckOpponent(bool withStay) =>
        GetDefaultRelationship() is ERelationship.Opponent or ERelationship.SvSSameKingdomOpponent;

    public virtual bool CheckSvSSameKingdomOpponent(bool withStay) =>
        MyCharacterContextManager.Instance.InSvSServer()
        && MyCharacterContextManager.Instance.IsMyServerOriginId(ServerId)
        && CheckOpponent(withStay);

    /// <summary>Whether the object belongs to the player or an ally.</summary>
    protected bool IsOurs(bool withStay) => CheckMine(withStay) || CheckAlly(withStay);

    /// <summary>Called when the player has joined or left an alliance, which may change every relationship.</summary>
    public virtual void OnMyAllianceChanged() => RaiseRelationShipChanged();

    protected void RaiseRelationShipChanged() => OnRelationShipChanged.Raise(this);
}
