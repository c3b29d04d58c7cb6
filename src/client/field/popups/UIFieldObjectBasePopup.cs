using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// A panel beside an object of the map: what it is, and what the player can do about it. It comes and goes with the selection.
/// </summary>
public abstract class UIFieldObjectBasePopup : UIDirectionPopupBase
{
    [Required]
    private Label _txtmName = null!;

    [Required]
    private Label _txtmLevel = null!;

    [Required]
    private Label _txtmLocation = null!;

    [Required]
    private UIORVEKButton _btnMarch = null!;

    protected FieldObjectCommon? TargetFieldObject { get; private set; }

    /// <summary>Comes before the panel is shown. `details` is the server's answer about the object, for those that ask for one.</summary>
    public virtual void SetObject(FieldObjectCommon one, object? details)
    {
        TargetFieldObject = one;
        SetPoint(new Vector3(one.GetWorldPosition(), 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (TargetFieldObject is not { } one)
            return;
        _btnMarch.OnClick.Listen(_disposables, one.RequestMarch);
        one.OnRelationShipChanged.Listen(_disposables, _ => UpdateProperty());
        UpdateProperty();
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        // Otherwise the next touch would only take back a selection that nobody sees.
        FieldObjectTouchManager.Instance?.UnSelectFieldObject(TargetFieldObject);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        TargetFieldObject = null;
    }

    protected virtual void UpdateProperty()
    {
        if (TargetFieldObject is not { } one)
            return;
        _txtmName.Text = Markup.Literal(one.GetName());
        _txtmLevel.Text = StringUtil.FormatUI("LevelString", one.GetLevel());
        _txtmLocation.Text = one.GetWorldPosition().ToCoordinateString();
    }

    protected void ShowMarch(bool shown, [RowOf("StringUI")] string text = "MapObject_Attack")
    {
        _btnMarch.Owner.Active = shown;
        _btnMarch.Text = StringTable.GetUIString(text) ?? "";
    }

    protected override void Follow()
    {
        base.Follow();
        if (TargetFieldObject is { } one)
            StayBeside(one.GetWorldPosition(), one.GetVisualRadius());
    }
}
