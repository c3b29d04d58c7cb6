namespace Verdanth;

/// <summary>
/// What many widgets show of one record, by numbers that both sides know. A value is worked out when it is told: nothing keeps a stale
/// copy.
/// </summary>
public class UIViewModelBase
{
    private abstract class ViewModelFunctionBase
    {
        public abstract void Notify();
    }

    private sealed class ViewModelFunction<T>(Func<T> dataFunction) : ViewModelFunctionBase
    {
        // Most are read and never listened to.
        private ListenerObserver<T>? _listeners;

        public T Value => dataFunction();

        public ComponentListenerHandleBase Listen(Action<T> listener) => (_listeners ??= new()).AddListener(listener);

        public override void Notify() => _listeners?.Invoke(Value);
    }

    private readonly Dictionary<int, ViewModelFunctionBase> _commonDataPropertyProviders = [];

    /// <summary>Listeners of an earlier function are forgotten.</summary>
    public void BindDataFunction<T>(int id, Func<T> dataFunction, bool autoNotify = false)
    {
        _commonDataPropertyProviders[id] = new ViewModelFunction<T>(dataFunction);
        if (autoNotify)
            Notify(id);
    }

    /// <summary>
    /// Hears of each notice. The present value is told at once if asked for, to all who listen. Null when there is no such property.
    /// </summary>
    public ComponentListenerHandleBase? BindPropertyFunction<T>(int id, Action<T> action, bool autoNotify = true)
    {
        if (_commonDataPropertyProviders.GetValueOrDefault(id) is not ViewModelFunction<T> property)
            return null;
        var handle = property.Listen(action);
        if (autoNotify)
            property.Notify();
        return handle;
    }

    public T? GetValue<T>(int id, T? defaultValue = default) =>
        _commonDataPropertyProviders.GetValueOrDefault(id) is ViewModelFunction<T> property ? property.Value : defaultValue;

    /// <summary>Something about it has changed.</summary>
    public void Notify(int id) => _commonDataPropertyProviders.GetValueOrDefault(id)?.Notify();
}
