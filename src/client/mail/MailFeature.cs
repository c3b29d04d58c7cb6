using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth.Entries;

/// <summary>The mailbox.</summary>
internal sealed class MailFeature : GameFeature
{
    protected override void Bind()
    {
        On<SC_MAIL_LIST>(message => MailManager.Instance.OnSC_MAIL_LIST(message));
        On<SC_MAIL_READ_ALL>(message => MailManager.Instance.OnSC_MAIL_READ_ALL(message));
        On<SC_MAIL_SEND>(_ => NetworkManager.Instance.DoNotHandleNetworkError = true);
    }
}
