using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The icon of a nest, a memorial or a building, which its row in the tables names. It has its owner's colour; forts and conquered
/// buildings have that of their side.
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

    // Returns the side of a building's owner, whether there is a fight or not. In a war of kingdoms, owners who are not allies count as
    // opponents from the player's own kingdom.
    private static ERelationship SideOf(FieldObjectOccupiedBuilding building)
    {
        if (building.IsOccupiedAlly())
            return ERelationship.Ally;
        return MyCharacterContextManager.Instance.InSvSServer() ? ERelationship.SvSSameKingdomOpponent : ERelationship.Opponent;
    }
}
