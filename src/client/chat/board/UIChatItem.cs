using DataCenter;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>
/// A row of the chat board. This class itself shows dates and the server's notices; a derived class shows players' lines.
/// </summary>
public class UIChatItem : UIWidget
{
    protected Label? _txMessage;
    private Label? MessageTime;
    private ETimeFormat _timeFormat = ETimeFormat.LocalTimeShort;

    public virtual void SetData(ChatDataBase line)
    {
        _txMessage.SetTextSafe(Markup.Literal(line.Message));
        MessageTime.SetTextSafe(GetTimeString(line.DateTime, _timeFormat));
    }
}
