using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The tag below a map object. It shows the object's level on a disc, and its name on a plate, in a colour that shows whether the owner is
/// an ally or an opponent.
/// </summary>
public class NameTag : UIFloatingTypeBase<FieldObjectBase>
{
    // The plate is this much wider than the name on it. There is free space for the disc with the level on the left, and for a small margin
    // on the right.
    private const float PlateMargin = 42;

    // The plate's width when only the level's disc is shown.
    private const float DiscWidth = 24;

    // The scale of the disc with the object's level when the tag shows no name.
    private const float BadgeScale = 0.85f;

    // `_platePlace` is the position of the plate when it shows a name. `_badgePlace` is that of the level's disc when it is shown alone,
    // on the corner of the object's icon.
    private Vector2 _platePlace,
        _badgePlace;

    private Map<ERelationship, Sprite> _discs = [];

    [Required]
    private Picture _disc;

    [Required]
    private Label _level;

    [Required]
    private Picture _plate;

    [Required]
    private NamePlate _room;

    [Required]
    private Label _name;

    /// <summary>Whether clouds cover the player's city. When the camera is near, they also cover everything around the city.</summary>
    internal static bool IsInClouds => VillageManager.Instance.Tiler?.IsClouded.CurrentValue == true;

    protected override void BindActive(Lifetime until) =>
        VillageManager.Instance.Tiler?.IsClouded.Skip(1).Subscribe(until, _ => UpdateActive());

    protected override void BindProperty(Lifetime until)
    {
        if (Floatable?.FieldObjectData is not { } data)
            return;
        data.OnRelationShipChanged.Listen(until, _ => UpdateProperty());
        data.OnBattleChanged.Listen(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        if (Floatable?.FieldObjectData is not { } data)
            return;
        var side = RelationshipHelper.GetShownRelationship(data);
        _disc.Sprite = _discs.Get(side, _disc.Sprite!);
        _level.Text = data.GetLevel().ToString();
        _name.Text = Markup.Literal(data.GetNameBesideLevel());
        _name.Color = UIFloatingResource.Instance.GetCityNameColor(side);
        FitPlate();
    }

    protected void ShowLevel(bool shown) => _level.Enabled = shown;

    protected void ShowName(bool shown)
    {
        // If the tag changes its width, it is treated like a new one: it disappears at once, without a fade, if there is no free space for
        // it.
        _room.IsNew |= _name.Enabled != shown;
        _plate.Enabled = _name.Enabled = shown;
        _room.IsBadge = !shown;
        _plate.Owner.MakeRect().Offset = shown ? _platePlace : _badgePlace;
        _plate.Owner.LocalScale = new Vector3(shown ? 1 : BadgeScale);
        FitPlate();
    }

    // Fits the plate to the name. Without a name it is as wide as the level's disc.
    private void FitPlate()
    {
        var plate = _plate.Owner.MakeRect();
        plate.Extra = plate.Extra with { X = _name.Enabled ? _name.Measure(_name.Text).X + PlateMargin : DiscWidth };
    }
}

/// <summary>
/// The tag of a city: the names of its owner and of his alliance, and the level of its temple. At one zoom level, other players' cities
/// show only the level.
/// </summary>
public sealed class UICityNameTagFloating : NameTag
{
    private const ELevelOfDetail OnlyLevel = ELevelOfDetail.LOD8;

    private FieldObjectCity? City => Floatable?.FieldObjectData as FieldObjectCity;

    protected override bool CheckActive()
    {
        var level = CameraManager.Instance.CurrentLod;
        // Hides names while the camera flies to the farthest zoom. They would only be seen for a moment.
        var isPassing = level > OnlyLevel && CameraManager.Instance.CameraLocked;
        ShowName(level != OnlyLevel && !isPassing || City is { IsMyCity: true });
        // Clouds hide cities when the camera is near, but not the icons that replace them when it is far away.
        return LODViewResource.IsFieldView(level) ? !IsInClouds : LODViewResource.IsFieldMinimalizeView(level);
    }

    protected override void BindProperty(Lifetime until)
    {
        base.BindProperty(until);
        if (City is not { } city)
            return;
        city.OnAllianceChanged.Listen(until, _ => UpdateProperty());
        city.OnTempleLevelChanged.Listen(until, _ => UpdateProperty());
        city.OnCharacterNameChanged.Listen(until, _ => UpdateProperty());
    }
}
