using System.Numerics;

namespace Verdanth;

/// <summary>The picture of any map object, as large as its rectangle allows: for panels, lists and reports.</summary>
public sealed class UIFieldObjectThumbnail : Component
{
    // A `WorldSprite`, as on the map. Only such a sprite can give roofs and flags their owner's colour.
    [Required]
    private WorldSprite _picture;

    // The level of a rally's leading commander; empty for other objects.
    private Label? _txtmLevel;

    public bool Grey
    {
        set => _picture.Grey = value;
    }

    /// <summary>Shows the picture of an object, or that of a troop for null.</summary>
    public void SetData(IFieldObject? fieldObject)
    {
        if (fieldObject is null)
        {
            SetData(EFieldObjectType.UserTroop, 0);
            return;
        }
        Show(FieldObjectPictures.GetPath(fieldObject), FieldObjectPictures.GetBannerColor(fieldObject));
        if (fieldObject is IFieldObjectRally { PrimaryCommanderLevel: > 0 and var level })
            _txtmLevel.SetTextSafe(StringUtil.FormatUI("LevelString", level));
    }

    public void SetData(EFieldObjectType type, int templateId) => Show(FieldObjectPictures.GetPath(type, templateId));

    public void Show(string? path, Color? banner = null)
    {
        _picture.Banner = banner ?? BuildingResource.Instance.GetBuildingRelationshipColor(ERelationship.Enemy);
        _picture.Sprite = FieldSprites.Get(path);
        _txtmLevel.SetTextSafe("");
        if (_picture.Sprite is not { } sprite)
            return;
        var room = Owner.MakeRect().Size / sprite.Drawn.Size;
        var scale = MathF.Min(room.X, room.Y);
        _picture.Size = sprite.Size * scale;
        _picture.Owner.LocalPosition = new Vector3((sprite.Pivot * sprite.Size - sprite.Drawn.Centre) * scale, 0);
    }
}
