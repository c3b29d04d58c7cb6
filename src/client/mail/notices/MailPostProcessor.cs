using DataCenter;

namespace Verdanth;

/// <summary>Base of the classes that show toasts for some kinds of new mails.</summary>
public abstract class MailPostProcessor
{
    public abstract bool CanProcessMail(MailDataBase mail);

    /// <summary>Handles the new mails for which `CanProcessMail` is true, in the order in which they came. The list may be empty.</summary>
    public abstract void Process(List<MailDataBase> mails);
}
