using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A toast with a text.</summary>
public class UIToastMessage : UIWidgetToastBase
{
    // Canvas units, of a text that lies in one line.
    private const float LineEdge = 1;
    private const float LongestLine = 1080;

    private Label? _text,
        _textRich;
    private string _message = "";
    private bool _isInLine;
    private float _usualEdge,
        _usualLength;

    public void SetData(string? message)
    {
        _message = message ?? StringTable.GetUIToastTextString(Node?.Id ?? "") ?? "";
        ShowText();
    }

    protected override void LieInLine(bool isInLine)
    {
        if (_isInLine == isInLine)
            return;
        _isInLine = isInLine;
        if (Find<RowLayout>() is { } row)
        {
            if (isInLine)
                _usualEdge = row.Padding.Y;
            row.Padding = row.Padding with { Y = isInLine ? LineEdge : _usualEdge, W = isInLine ? LineEdge : _usualEdge };
        }
        if (_text?.Find<LayoutElementMaxSizeFitter>() is { } widest)
        {
            if (isInLine)
                _usualLength = widest.MaxWidth;
            widest.MaxWidth = isInLine ? LongestLine : _usualLength;
            widest.MeasureAnew();
        }
        ShowText();
    }

    private void ShowText()
    {
        var text = _isInLine ? _message.ReplaceLineEndings(" ") : _message;
        _text.SetTextSafe(text);
        _textRich.SetTextSafe(text);
    }
}
