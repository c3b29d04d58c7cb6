namespace Verdanth;

/// <summary>One line of the temple's list: a bonus with its total, or one of its sources.</summary>
public sealed class UITempleBuffListItem : UIWidget
{
    /// <summary>The text of a line. Only the total of a bonus has an icon; a line without one is a source.</summary>
    public sealed record Line(string? Name, string Value, string? Icon = null, bool IsNegative = false);

    private readonly AssetSlot<Sprite> _sprite = new();
    private SceneObject? _total,
        _source;
    private Picture? _iconImage;
    private Label? _sourceValueText;
    private List<Label> _nameText = [],
        _valueText = [];
    private Color _positiveColor,
        _negativeColor;

    public void SetData(Line line)
    {
        _total.SetActiveSafe(line.Icon is not null);
        _source.SetActiveSafe(line.Icon is null);
        _nameText.ForEach(label => label.SetTextSafe(line.Name));
        _valueText.ForEach(label => label.SetTextSafe(line.Value));
        _sourceValueText.SetColorSafe(line.IsNegative ? _negativeColor : _positiveColor);
        if (line.Icon is not null)
            _iconImage.SetSpriteSafe(_sprite.Get(line.Icon, Life));
    }
}
