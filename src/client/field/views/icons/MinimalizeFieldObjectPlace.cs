using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The icon of a nest, a memorial or a building. The object's row in the tables names the picture. The icon has the colour of the owner;
/// for forts and conquered buildings, that of the owner's side.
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

    // Returns the side of a building's owner, also while there is no fight. In a war between kingdoms, all owners who are not allies of the
    // player count as opponents from his own kingdom.
    private static ERelationship SideOf(FieldObjectOccupiedBuilding building)
    {
        if (building.IsOccupiedAlly())
            return ERelationship.Ally;
        return MyCharacterContextManager.Instance.InSvSServer() ? ERelationship.SvSSameKingdomOpponent : ERelationship.Opponent;
    }
}
