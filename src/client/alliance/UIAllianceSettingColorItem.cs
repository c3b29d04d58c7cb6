namespace Verdanth;

/// <summary>A banner in an alliance's colour, with the alliance's tag on it. Its template is `AllianceBanner`.</summary>
public sealed class UIAllianceSettingColorItem : UIWidget
{
    [Required]
    private Picture _colorImage;
    private Label? _initialText;
    private UIORVEKButton? _btn;
    private SceneObject? _selectGO;

    public Action? OnClickedColor { get; set; }

    public void SetData(int colorTemplateId, string initial = "", bool isSelected = false)
    {
        _colorImage.Color = AllianceUtil.GetSymbolMainColor(colorTemplateId);
        _initialText.SetTextSafe(Markup.Literal(initial));
        _selectGO.SetActiveSafe(isSelected);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btn?.OnClick.Listen(Life, () => OnClickedColor?.Invoke());
    }
}
