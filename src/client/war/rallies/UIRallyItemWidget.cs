namespace Verdanth;

/// <summary>The leader or the target of a rally: its picture, name and position. A tap on the position moves the camera there.</summary>
public sealed class UIRallyItemWidget : Component
{
    [Required]
    private UIFieldObjectThumbnail _thumbnail;

    [Required]
    private Label _userNameText;

    [Required]
    private UIORVEKButton _positionButton;

    private FieldObjectSummaryBase? _target;

    public void SetTarget(FieldObjectSummaryBase target)
    {
        _target = target;
        _thumbnail.SetData(target);
        _userNameText.Text = Describe(target);
        _positionButton.Text = target.GetWorldPosition().ToCoordinateString();
    }

    // Returns the name, and for monsters also their number, which is no secret.
    private static string Describe(FieldObjectSummaryBase target)
    {
        var name = Markup.Literal(target.NameWithAllianceInitial);
        return
            target is MonsterNestSummary or RallyNPCSummary or RaidBossSummary
            && FightOutlook.Of(target, ETargetType.RallyJoin, []) is { Foes: { } foes }
            ? StringUtil.FormatUI("Rally_MonsterAndStrength", name, foes.ToThousandSeperated())
            : name;
    }

    protected override void OnCreated() => _positionButton.OnClick.Listen(Life, OnPositionClicked);

    private void OnPositionClicked()
    {
        var target = _target;
        UIManager.Instance.CloseAll();
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(target).Forget();
    }
}
