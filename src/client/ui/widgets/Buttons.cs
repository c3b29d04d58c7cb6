using Engine;

namespace Verdanth;

/// A button with a text, for lists of them.
public class UIButtonWidget : UIWidget
{
    [Required] public UIORVEKButton Button = null!;

    public void SetData(string? text) => Button.Text = text ?? "";
}

/// One that says what it costs. Start its template from `CostButton`.
public class UICostButtonWidget : UIButtonWidget
{
    public UIStuffIcon? CostStuffIcon;
    public Label? TxtmCost;
}

/// One with a time on it.
public sealed class UITimerButtonWidget : UIWidget
{
    [Required] public UIORVEKButton Button = null!;
    private UIORVEKText? _txtTimer;

    public void SetData(string? btnText, string? timerText)
    {
        Button.Text = btnText ?? "";
        _txtTimer.SetTextSafe(timerText);
    }

    public void SetTimerData(TimeSpan span) => _txtTimer.SetTimeTextSafe(span);
}
