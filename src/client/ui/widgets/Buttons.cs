using R3;

namespace Verdanth;

/// <summary>A button with a text, as an item for lists.</summary>
public class UIButtonWidget : UIWidget
{
    [Required]
    public UIORVEKButton Button;

    [Listed]
    public Observable<Unit> OnClickAsObservable() => Button.OnClickAsObservable();

    public void SetData(string? text) => Button.Text = text;
}

/// <summary>A button that shows what it costs. In templates: `from="CostButton"`.</summary>
public class UICostButtonWidget : UIButtonWidget
{
    public UIStuffIcon? CostStuffIcon;
    public Label? TxtmCost;

    /// <summary>Sets the price. While the player has less, the button is grey.</summary>
    public void SetCost(UIStuffIcon.DataParam cost)
    {
        CostStuffIcon.OrNull()?.SetData(cost).Apply();
        TxtmCost.SetTextSafe(cost.Amount.ToThousandSeperated());
        Button.SetPrice(cost.Type, cost.Id, cost.Amount);
    }
}

/// <summary>A button that shows a time.</summary>
public sealed class UITimerButtonWidget : UIWidget
{
    [Required]
    public UIORVEKButton Button;
    private UIORVEKText? _txtTimer;

    public void SetData(string? btnText, string? timerText)
    {
        Button.Text = btnText;
        _txtTimer.SetTextSafe(timerText);
    }

    [Listed]
    public Observable<Unit> OnClickAsObservable() => Button.OnClickAsObservable();

    [Listed]
    public void SetTimerData(TimeSpan span) => _txtTimer.SetTimeTextSafe(span);
}
