using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The tag below a map object: level and name, in the colour of its side.</summary>
public class NameTag : UIFloatingTypeBase<FieldObjectBase>
{
    // Around the name: the level's disc on its left, a little air on its right.
    private const float Rim = 42;
    private const float Disc = 24;
    private const float BadgeScale = 0.85f;

    /// <summary>Where the plate stands with a name, and where the disc sits alone: on the corner of the map's icon.</summary>
    private Vector2 _platePlace,
        _badgePlace;

    private Map<ERelationship, Sprite> _discs = [];

    [Required]
    private Picture _disc = null!;

    [Required]
    private Label _level = null!;

    [Required]
    private Picture _plate = null!;

    [Required]
    private NamePlate _room = null!;

    [Required]
    private Label _name = null!;

    /// <summary>Clouds close over the player's city, and from near over all that stands around it.</summary>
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
        // With a name it may have no room where the disc had some, and would be seen to go.
        _room.IsNew |= _name.Enabled != shown;
        _plate.Enabled = _name.Enabled = shown;
        _room.IsBadge = !shown;
        _plate.Owner.MakeRect().Offset = shown ? _platePlace : _badgePlace;
        _plate.Owner.LocalScale = new Vector3(shown ? 1 : BadgeScale);
        FitPlate();
    }

    // Without a name the plate is as wide as the disc.
    private void FitPlate()
    {
        var plate = _plate.Owner.MakeRect();
        plate.Extra = plate.Extra with { X = _name.Enabled ? _name.Measure(_name.Text).X + Rim : Disc };
    }
}

/// <summary>
/// A city's: its owner's name with the alliance, and the temple's level. At one level the other players' cities only show their level.
/// </summary>
public sealed class UICityNameTagFloating : NameTag
{
    private const ELevelOfDetail OnlyLevel = ELevelOfDetail.LOD8;

    private FieldObjectCity? City => Floatable?.FieldObjectData as FieldObjectCity;

    protected override bool CheckActive()
    {
        var level = CameraManager.Instance.CurrentLod;
        // On a flight to the plan names would only flash up behind that level.
        var isPassing = level > OnlyLevel && CameraManager.Instance.CameraLocked;
        ShowName(level != OnlyLevel && !isPassing || City is { IsMyCity: true });
        // The clouds hide cities, and not their icons.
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
