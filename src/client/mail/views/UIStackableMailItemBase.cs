using DataCenter;

namespace Verdanth;

/// <summary>One mail in the body of a stack. It is marked as read when the stack is closed.</summary>
public abstract class UIStackableMailItemBase : UIMailBase
{
    protected Label? ListTitle,
        ListDescription;
    protected UIPositionShortcutBase? PositionShortcut;
    private UIORVEKText? ListDateTime;
    private SceneObject? NewTag;

    protected override void SetupProperties()
    {
        BindPosition(PositionShortcut);
        Bind<DateTime>(EMailCommonPropertyID.DateTime, time => ListDateTime.SetTimeTextSafe(time));
        Bind<bool>(EMailCommonPropertyID.IsRead, isRead => NewTag.SetActiveSafe(!isRead));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        MarkAsRead();
    }
}
