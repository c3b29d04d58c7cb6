using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A toast with a text.</summary>
public class UIToastMessage : UIWidgetToastBase
{
    // The space above and below a text that is shown in one line, in canvas units.
    private const float LinePadding = 1;

    // The greatest width of a text that is shown in one line, in canvas units.
    private const float MostLineWidth = 1080;

    private Label? _text,
        _textRich;
    private string _message = "";
    private bool _isInOneLine;
    private float _usualEdge,
        _usualLength;

    public void SetData(string? message)
    {
        _message = message ?? StringTable.GetUIToastTextString(Node?.Id ?? "") ?? "";
        ShowText();
    }

    protected override void SetInOneLine(bool isInLine)
    {
        if (_isInOneLine == isInLine)
            return;
        _isInOneLine = isInLine;
        if (Find<RowLayout>() is { } row)
        {
            if (isInLine)
                _usualEdge = row.Padding.Y;
            row.Padding = row.Padding with { Y = isInLine ? LinePadding : _usualEdge, W = isInLine ? LinePadding : _usualEdge };
        }
        if (_text?.Find<LayoutElementMaxSizeFitter>() is { } widest)
        {
            if (isInLine)
                _usualLength = widest.MaxWidth;
            widest.MaxWidth = isInLine ? MostLineWidth : _usualLength;
            widest.MeasureAnew();
        }
        ShowText();
    }

    private void ShowText()
    {
        var text = _isInOneLine ? _message.ReplaceLineEndings(" ") : _message;
        _text.SetTextSafe(text);
        _textRich.SetTextSafe(text);
    }
}
