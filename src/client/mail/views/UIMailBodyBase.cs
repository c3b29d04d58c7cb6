using DataCenter;

namespace Verdanth;

/// <summary>
/// The body of an open mail: its text, and a link to the map if the mail names a position. The mail is marked as read when this closes.
/// </summary>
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
