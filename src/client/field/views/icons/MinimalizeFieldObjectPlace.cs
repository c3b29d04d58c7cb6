using Engine;

namespace Verdanth;

/// <summary>The icon of a nest, a memorial or a building: its row's token, in its holder's colour. A fort has that of its side.</summary>
public sealed class MinimalizeFieldObjectPlace : MinimalizeFieldObjectBase
{
    public override void Initialize(FieldObjectCommon? one)
    {
        if (one is not null)
            Renderer.Sprite = FieldSprites.Get(FieldObjectPictures.GetIconPath(one));
        base.Initialize(one);
    }

    protected override Color GetColor(FieldObjectCommon one) =>
        one is FieldObjectAllianceBuilding { IsFlagBuilding: false } ? base.GetColor(one) : FieldObjectPictures.GetBannerColor(one);
}
