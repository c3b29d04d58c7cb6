namespace Verdanth;

/// <summary>
/// Gives many widgets the values of one record. Each value has a number as its id and a function that works it out whenever it is needed,
/// so no widget gets an outdated copy.
/// </summary>
public class UIViewModelBase
{
    private abstract class ViewModelFunctionBase
    {
        public abstract void Notify();
    }

    private sealed class ViewModelFunction<T>(Func<T> dataFunction) : ViewModelFunctionBase
    {
        // Null until the first listener is added: most values are only read.
        private ListenerObserver<T>? _listeners;

        public T Value => dataFunction();

        public ComponentListenerHandleBase Listen(Action<T> listener) => (_listeners ??= new()).AddListener(listener);

        public override void Notify() => _listeners?.Invoke(Value);
    }

    private readonly Dictionary<int, ViewModelFunctionBase> _commonDataPropertyProviders = [];

    /// <summary>Sets the function for the value with this id. Listeners to the id's earlier function are removed.</summary>
    public void BindDataFunction<T>(int id, Func<T> dataFunction, bool autoNotify = false)
    {
        _commonDataPropertyProviders[id] = new ViewModelFunction<T>(dataFunction);
        if (autoNotify)
            Notify(id);
    }

    /// <summary>
    /// Calls `action` with the value whenever `Notify` is called. With `autoNotify`, calls all of the value's listeners at once. Returns
    /// null when there is no value with this id.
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

    /// <summary>Tells the value's listeners that it has changed.</summary>
    public void Notify(int id) => _commonDataPropertyProviders.GetValueOrDefault(id)?.Notify();
}
