using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The help centre has answered: a button leads there.</summary>
public sealed class UIHelpCenterMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIORVEKButton Button = null!;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Button.OnClick.Listen(Bindings, BWKelvarManager.Instance.ShowHelpCenter);
    }
}
