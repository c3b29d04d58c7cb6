namespace Verdanth;

/// <summary>A line of text, as an item for lists.</summary>
public class UIStringWidget : UIWidget
{
    private Label? _text;

    public void SetData(string? text) => _text.SetTextSafe(text);
}

/// <summary>Lines of text, with a mark that is shown when there is something special about them.</summary>
public sealed class UIStringListWidget : UIWidget
{
    [Required]
    private UIBaseItemList _stringItemList;
    private SceneObject? _highlightObject;

    public void SetData(IReadOnlyList<string> stringList, bool highlight)
    {
        _stringItemList.AddOrUpdateItems<UIStringWidget>(stringList.Count, (i, line) => line.SetData(stringList[i]));
        _highlightObject.SetActiveSafe(highlight);
    }
}

/// <summary>A name and its value.</summary>
public sealed class UIMoreInfoList : UIWidget
{
    private Label? _nameText,
        _valueText;

    public void SetText(string? name, string? value)
    {
        _nameText.SetTextSafe(name);
        _valueText.SetTextSafe(value);
    }
}

/// <summary>A small tag with a number, which tells how much more something brings than usual.</summary>
public sealed class UIWidgetSpecialTag : UIBase
{
    private Label? _txtmCount;

    public void SetData(long bonus) => _txtmCount.SetTextSafe($"{bonus}");
}
