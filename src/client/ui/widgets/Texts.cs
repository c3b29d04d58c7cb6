using Engine;

namespace Verdanth;

/// <summary>One line of text, for lists of them.</summary>
public class UIStringWidget : UIWidget
{
    private Label? _text;

    public void SetData(string? text) => _text.SetTextSafe(text);
}

/// <summary>Lines of text, and a mark that there is something special about them.</summary>
public sealed class UIStringListWidget : UIWidget
{
    [Required]
    private UIBaseItemList _stringItemList = null!;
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

/// <summary>A small mark that says how much more something brings than it would.</summary>
public sealed class UIWidgetSpecialTag : UIBase
{
    private Label? _txtmCount;

    public void SetData(long bonus) => _txtmCount.SetTextSafe($"{bonus}");
}
