using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A toast with a text.</summary>
public class UIToastMessage : UIWidgetToastBase
{
    private Label? _text,
        _textRich;

    public void SetData(string? message)
    {
        message ??= StringTable.GetUIToastTextString(Node?.Id ?? "");
        _text.SetTextSafe(message);
        _textRich.SetTextSafe(message);
    }
}
