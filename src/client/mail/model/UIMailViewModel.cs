using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>All that the screens read of one mail. Its texts may hold markup: what players wrote is made plain when it is bound.</summary>
public sealed class UIMailViewModel : UIViewModelBase
{
    public long Id => GetValue<long>(EMailCommonPropertyID.Id);
    public EMailCategory Category => GetValue<EMailCategory>(EMailCommonPropertyID.Category);
    public EMailContentsType ContentsType => GetValue<EMailContentsType>(EMailCommonPropertyID.ContentsType);
    public bool IsTemporaryMail => GetValue<bool>(EMailCommonPropertyID.IsTemporaryMail);

    public void BindDataFunction<T>(EMailCommonPropertyID id, Func<T> value) => BindDataFunction((int)id, value);

    /// <summary>The listener hears the present value at once. Null when the mail has no such value of this type.</summary>
    public IDisposable? BindPropertyFunction<T>(EMailCommonPropertyID id, Action<T> listener)
    {
        var handle = BindPropertyFunction((int)id, listener, autoNotify: false);
        if (handle is not null)
            listener(GetValue<T>(id)!);
        return handle;
    }

    public T? GetValue<T>(EMailCommonPropertyID id, T? defaultValue = default) => GetValue((int)id, defaultValue);

    public void Notify(EMailCommonPropertyID id) => Notify((int)id);
}
