using Engine;

namespace Verdanth;

/// <summary>A number that has just been gained: it closes when its movement is over.</summary>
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
