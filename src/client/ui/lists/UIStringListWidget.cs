using Engine;

namespace Verdanth;

/// One line of a table: a text in each column.
public sealed class UIStringListWidget : UIWidget
{
    [Required] private List<Label> _texts = null!;
    private SceneObject? _highlight;

    /// Columns that are not needed leave their room to the others.
    public void SetData(IReadOnlyList<string> texts, bool isHighlighted = false)
    {
        for (var i = 0; i < _texts.Count; i++)
        {
            _texts[i].Owner.Active = i < texts.Count;
            if (i < texts.Count) _texts[i].Text = texts[i];
        }
        _highlight.SetActiveSafe(isHighlighted);
    }
}
