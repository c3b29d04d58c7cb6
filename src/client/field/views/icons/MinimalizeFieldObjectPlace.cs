namespace Verdanth;

/// <summary>
/// The icon of a nest, a memorial or a building. The colour of a fort or a conquered building shows whether the owner is an ally or an
/// opponent of the player. An alliance's flags and resource fields have the colour of the alliance, and a memorial that of its state.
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
            FieldObjectMemorial memorial when FieldObjectResource.Instance.MemorialColors.TryGetValue(memorial.State, out var color) =>
                color,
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
