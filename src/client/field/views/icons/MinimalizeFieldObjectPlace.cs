using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The icon of a nest, a memorial or a building. Its colour is that of the alliance that owns the object. For forts and conquered
/// buildings, the colour shows whether the owner is an ally or an opponent of the player.
/// </summary>
public sealed class MinimalizeFieldObjectPlace : MinimalizeFieldObjectBase
{
    public override void Initialize(FieldObjectCommon? one)
    {
        if (one is not null)
            Renderer.Sprite = FieldSprites.Get(FieldObjectPictures.GetSmallPath(one));
        base.Initialize(one);
    }

    protected override Color GetColor(FieldObjectCommon one) =>
        one switch
        {
            FieldObjectAllianceBuilding { IsFlagBuilding: false } => base.GetColor(one),
            FieldObjectOccupiedBuilding building when building.IsOccupiedAlliance() => GetColor(SideOf(building)),
            _ => FieldObjectPictures.GetBannerColor(one),
        };

    // Returns whether a building's owner is an ally or an opponent of the player. In a war between kingdoms, all owners who are not allies
    // count as opponents from the player's own kingdom.
    private static ERelationship SideOf(FieldObjectOccupiedBuilding building)
    {
        if (building.IsOccupiedAlly())
            return ERelationship.Ally;
        return MyCharacterContextManager.Instance.InSvSServer() ? ERelationship.SvSSameKingdomOpponent : ERelationship.Opponent;
    }
}
