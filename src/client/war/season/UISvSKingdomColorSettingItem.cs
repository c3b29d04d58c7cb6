namespace Verdanth;

/// <summary>A colour that a kingdom can choose for the season. If another kingdom has it already, that kingdom's number is shown.</summary>
public sealed class UISvSKingdomColorSettingItem : UIWidget
{
    [Required]
    private UIORVEKButton _btn;

    [Required]
    private SceneObject _selectGO;

    [Required]
    private Picture _colorImage;

    [Required]
    private Label _txtServerNum;

    private Action? _onClickedColor;

    public void SetData(int colorTemplateId, int? wearer, bool isSelected, Action clicked)
    {
        _colorImage.Color = AllianceUtil.GetSymbolMainColor(colorTemplateId);
        _txtServerNum.Text = wearer is { } world ? $"#{WorldUtil.WorldIdToString(world, false)}" : "";
        _selectGO.Active = isSelected;
        _onClickedColor = clicked;
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btn.OnClick.Listen(Life, () => _onClickedColor?.Invoke());
    }
}
