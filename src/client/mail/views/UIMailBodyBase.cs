using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The text of an open mail, and its place on the map if it names one. The mail counts as read when it is left.</summary>
public class UIMailBodyBase : UIMailBase
{
    private Label? BodyText;
    private UIPositionShortcutBase? PositionShortcut;

    /// <summary>Called again and again while the end of the body is in view.</summary>
    public virtual void OnAtEnd() { }

    protected override void SetupProperties()
    {
        BindTranslated(BodyText, EMailCommonPropertyID.Body, LetterParts.Body);
        BindPosition(PositionShortcut);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        MarkAsRead();
    }
}
