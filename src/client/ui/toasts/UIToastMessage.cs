using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A toast with a text.</summary>
public class UIToastMessage : UIWidgetToastBase
{
    // The greatest width of a text that is shown in one line, in canvas units.
    private const float MostLineWidth = 1080;

    private Label? _text,
        _textRich;
    private string _message = "";
    private float _usualLength;

    public void SetData(string? message)
    {
        _message = message ?? StringTable.GetUIToastTextString(Node?.Id ?? "") ?? "";
        ShowText();
    }

    protected override void OnLineChanged(bool isInLine)
    {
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
        var text = IsInOneLine ? _message.ReplaceLineEndings(" ") : _message;
        _text.SetTextSafe(text);
        _textRich.SetTextSafe(text);
    }
}
