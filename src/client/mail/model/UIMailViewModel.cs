using DataCenter;

namespace Verdanth;

/// <summary>All values that the windows show of one mail. The texts may contain markup; what players wrote is escaped before.</summary>
public sealed class UIMailViewModel : UIViewModelBase
{
    public long Id => GetValue<long>(EMailCommonPropertyID.Id);
    public EMailCategory Category => GetValue<EMailCategory>(EMailCommonPropertyID.Category);
    public EMailContentsType ContentsType => GetValue<EMailContentsType>(EMailCommonPropertyID.ContentsType);
    public bool IsTemporaryMail => GetValue<bool>(EMailCommonPropertyID.IsTemporaryMail);

    public void BindDataFunction<T>(EMailCommonPropertyID id, Func<T> value) => BindDataFunction((int)id, value);

    /// <summary>
    /// Calls `listener` with the value now and after each change. Returns null when the mail has no such value of this type.
    /// </summary>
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
