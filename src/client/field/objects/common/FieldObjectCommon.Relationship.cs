using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Whose it is: the first answer that holds counts.</summary>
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

    /// <summary>What it is to the player when nothing else is known.</summary>
    protected abstract ERelationship GetDefaultRelationship();

    public virtual bool CheckMine(bool withStay) => false;

    public virtual bool CheckAlly(bool withStay) => AllianceId != 0 && AllianceManager.IsMyAlliance(AllianceId);

    /// <summary>It fights one of ours.</summary>
    public virtual bool CheckEnemy(bool withStay)
    {
        if (!IsInBattle)
            return false;
        // Asked of each in every frame, so without an enumerator.
        for (var i = 0; i < Attackers.Count; i++)
        {
            if (FieldObjectContextManager.Instance.GetFieldObject(Attackers[i]) is not { } attacker)
                continue;
            // The place where it gathers counts as ours if it is ours.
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

    /// <summary>The player's or an ally's.</summary>
    protected bool IsOurs(bool withStay) => CheckMine(withStay) || CheckAlly(withStay);

    /// <summary>The player has joined or left an alliance, which makes friends of strangers or the other way round.</summary>
    public virtual void OnMyAllianceChanged() => RaiseRelationShipChanged();

    protected void RaiseRelationShipChanged() => OnRelationShipChanged.Raise(this);
}
