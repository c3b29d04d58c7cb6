using DataCenter;

namespace Verdanth;

/// <summary>The body of the mail that tells of an answer from the help centre, with a button that opens the help centre.</summary>
public sealed class UIHelpCenterMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIORVEKButton Button;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Button.OnClick.Listen(Bindings, BWKelvarManager.Instance.ShowHelpCenter);
    }
}
