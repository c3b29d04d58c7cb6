namespace Verdanth;

/// A small panel beside what it explains.
public partial class UITooltip : UIBase
{
    public static void CloseAllTooltip() { }
}
