using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The picture of any map object in little space, for lists and reports.</summary>
public sealed class UIFieldObjectThumbnail : UIWidget
{
    [Required]
    private Picture _picture = null!;

    /// <summary>Without an object it shows a troop.</summary>
    public void SetData(IFieldObject? fieldObject) =>
        Show(fieldObject is null ? FieldObjectPictures.GetPath(EFieldObjectType.UserTroop, 0) : FieldObjectPictures.GetPath(fieldObject), fieldObject);

    public void SetData(EFieldObjectType type, int templateId) => Show(FieldObjectPictures.GetPath(type, templateId), null);

    /// <summary>Roofs and flags take the colour of the object's side.</summary>
    public void Show(string? path, IRelationShip? owner)
    {
        _picture.Sprite = FieldSprites.Get(path);
        _picture.Banner = BuildingResource.Instance.GetBuildingRelationshipColor(RelationshipHelper.GetShownRelationship(owner));
    }
}
