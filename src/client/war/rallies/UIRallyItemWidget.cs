using Engine;

namespace Verdanth;

/// <summary>One side of a rally: its picture, its name, and where it stands. A tap on the place goes there.</summary>
public sealed class UIRallyItemWidget : Component
{
    [Required]
    private UIFieldObjectThumbnail _thumbnail = null!;

    [Required]
    private Label _userNameText = null!;

    [Required]
    private UIORVEKButton _positionButton = null!;

    private FieldObjectSummaryBase? _target;

    public void SetTarget(FieldObjectSummaryBase target)
    {
        _target = target;
        _thumbnail.SetData(target);
        _userNameText.Text = Markup.Literal(target.NameWithAllianceInitial);
        _positionButton.Text = target.GetWorldPosition().ToCoordinateString();
    }

    protected override void OnCreated() => _positionButton.OnClick.Listen(Life, OnPositionClicked);

    private void OnPositionClicked()
    {
        var target = _target;
        UIManager.Instance.CloseAll();
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(target).Forget();
    }
}
