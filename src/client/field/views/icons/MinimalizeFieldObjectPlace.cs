using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The icon of a nest, a memorial or a building: that of its row, in its holder's colour. A fort and what alliances conquer have that of
/// their side.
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

    // A fight changes nothing here. In a war of kingdoms, others who hold land are of the player's own kingdom.
    private static ERelationship SideOf(FieldObjectOccupiedBuilding building)
    {
        if (building.IsOccupiedAlly())
            return ERelationship.Ally;
        return MyCharacterContextManager.Instance.InSvSServer() ? ERelationship.SvSSameKingdomOpponent : ERelationship.Opponent;
    }
}
