using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Turns some mails into toasts as they arrive.</summary>
public abstract class MailPostProcessor
{
    public abstract bool CanProcessMail(MailDataBase mail);

    /// <summary>The mails of one message that it can process, in their order; there may be none.</summary>
    public abstract void Process(List<MailDataBase> mails);
}
