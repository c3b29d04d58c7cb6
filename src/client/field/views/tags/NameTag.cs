using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// The tag below a map object: level and name, in the colour of its side.
public class NameTag : Component, IPooled
{
    // Around the name: the level's disc on its left, a little air on its right.
    private const float Rim = 42;

    // Pixels of a screen 720 high from an icon's middle down to its tag.
    private const float BelowIcon = 12;

    private Map<ERelationship, AssetRef<Sprite>> _discs = [];
    [Required] private Picture _disc = null!;
    [Required] private Label _level = null!;
    [Required] private Picture _plate = null!;
    [Required] private Label _name = null!;

    private Vector3 _shownAt;

    protected FieldObjectBase? Target { get; private set; }

    public void Bind(FieldObjectBase target)
    {
        Target = target;
        target.OnRelationShipChanged.Listen(Use, _ => UpdateProperty());
        if (target.FieldObjectData is { } data) data.OnBattleChanged.Listen(Use, _ => UpdateProperty());
        BindProperty();
        UpdateProperty();
        UpdateActive();
    }

    /// The zoom level may have changed.
    public void UpdateActive()
    {
        if (Target is null) return;
        Owner.Active = CheckActive(CameraManager.Instance.CurrentLod);
        var shows = ShowsName(CameraManager.Instance.CurrentLod);
        _plate.Enabled = _name.Enabled = shows;
        _shownAt = default;
    }

    /// Hangs below its object on the screen.
    public void Follow(Lens lens, bool hasLensMoved)
    {
        if (Target is not { } target || !Owner.ActiveInTree) return;
        var place = target.Owner.Position;
        if (place == _shownAt && !hasLensMoved) return;
        _shownAt = place;
        var isIcon = target.GetVisualState() == EVisualState.Minimalize;
        var point = lens.ToScreen(isIcon ? place : place - new Vector3(0, target.TagOffset, 0));
        if (isIcon) point.Y -= BelowIcon * Screen.Size.Y / 720;
        Owner.Position = new Vector3(MathF.Round(point.X), MathF.Round(point.Y), 0);
    }

    public void OnReused() { }

    public void OnReturn() => Target = null;

    protected virtual bool CheckActive(ELevelOfDetail level) => LODViewResource.IsFieldView(level);
    protected virtual bool ShowsName(ELevelOfDetail level) => true;
    protected virtual void BindProperty() { }

    protected virtual string GetName() => Target?.FieldObjectData switch
    {
        FieldObjectGatherable { DataNode: { } node } => StringTable.GetString(StringTable.EStringPrefix.GatherObjectName, node.Id) ?? node.Id,
        FieldObjectNpcTroop { LevelNode: { } node } => StringTable.GetString(StringTable.EStringPrefix.NpcName, node.Id) ?? node.Id,
        FieldObjectTroop troop => troop.GetUserName(withAllianceInitial: true),
        _ => "",
    };

    protected virtual int GetLevel() => Target?.FieldObjectData?.GetLevel() ?? 1;

    protected void UpdateProperty()
    {
        if (Target is null) return;
        var side = Target.GetRelationship();
        _disc.Sprite = FieldSprites.Get(_discs.Get(side).Address) ?? _disc.Sprite;
        _level.Text = GetLevel().ToString();
        _name.Text = GetName();
        _name.Color = UIFloatingResource.Instance.GetCityNameColor(side);
        _plate.Owner.MakeRect().Extra = new Vector2(_name.Measure(_name.Text).X + Rim, _plate.Owner.MakeRect().Extra.Y);
    }
}

/// A city's: its owner's name with the alliance, and the temple's level. At one level the other players' cities only show their level.
public sealed class UICityNameTagFloating : NameTag
{
    private const ELevelOfDetail OnlyLevel = ELevelOfDetail.LOD8;

    private FieldObjectCity? City => Target?.FieldObjectData as FieldObjectCity;

    protected override bool CheckActive(ELevelOfDetail level) => LODViewResource.IsFieldView(level) || LODViewResource.IsFieldMinimalizeView(level);
    protected override bool ShowsName(ELevelOfDetail level) => level != OnlyLevel || City is { IsMyCity: true };
    protected override string GetName() => City is { } city ? StringUtil.GetAllianceInitialAndName(city.Nickname, city.AllianceInitial) : "";

    protected override void BindProperty()
    {
        if (City is not { } city) return;
        city.OnAllianceChanged.Listen(Use, _ => UpdateProperty());
        city.OnTempleLevelChanged.Listen(Use, _ => UpdateProperty());
        city.OnCharacterNameChanged.Listen(Use, _ => UpdateProperty());
    }
}
