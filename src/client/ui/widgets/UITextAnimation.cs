namespace Verdanth;

/// <summary>Shows a number that has just been gained, and closes when its animation is over.</summary>
public sealed class UITextAnimation : UIWidget
{
    private Label? _txtzTroopsCapacityValue;

    public void ChangeShowText(long value) => _txtzTroopsCapacityValue.SetTextSafe($"+{value.ToThousandSeperated()}");

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        Close();
    }
}
