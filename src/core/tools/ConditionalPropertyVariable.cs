namespace Verdanth;

/// <summary>A value that can only be set while a condition holds, or by force.</summary>
[Listed]
public sealed class ConditionalPropertyVariable<T>(Func<bool>? conditionGetter, T value)
{
    private T _value = value;

    public T Get() => _value;

    /// <summary>Returns whether the value was set.</summary>
    public bool Set(T value, bool force = false)
    {
        if (!force && conditionGetter?.Invoke() != true)
            return false;
        _value = value;
        return true;
    }
}
