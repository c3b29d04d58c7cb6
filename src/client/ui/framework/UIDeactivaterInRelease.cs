namespace Verdanth;

/// <summary>A part of a window that disappears as soon as the window begins to close.</summary>
[Listed]
public sealed class UIDeactivaterInRelease : UIBase
{
    protected override void HandleRelease()
    {
        base.HandleRelease();
        Owner.Active = false;
    }
}
