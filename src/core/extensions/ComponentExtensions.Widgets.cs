/*
 * Lets callers update widgets and listen to them through references that may be null or dead,
 * without testing them first. Property writes and subscriptions are guarded by `IsAlive`, method
 * calls by `OrNull` followed by `?.`. `ShowEach` is the exception: it uses its items without such
 * a test.
 */
namespace Verdanth;

public static partial class ComponentExtensions
{
    public static void SetTextSafe(this Label? target, string? text)
    {
        if (target.IsAlive())
            target.Text = text;
    }

    public static void SetTextSafe(this TextField? target, string? text)
    {
        // Null becomes empty text here, whereas the overload for `Label` passes null on.
        if (target.IsAlive())
            target.Text = text ?? "";
    }

    public static void SetValueSafe(this Slider? target, double value)
    {
        if (target.IsAlive())
            target.Value = value;
    }

    public static void SetTimeTextSafe(this UIORVEKText? target, DateTime time)
    {
        if (target.IsAlive())
            target.SetTime(time);
    }

    public static void SetTimeTextSafe(this UIORVEKText? target, TimeSpan span)
    {
        if (target.IsAlive())
            target.SetTime(span);
    }

    /// <summary>
    /// `OrNull` is needed before `?.`, which by itself tests only the reference and would still
    /// call a dead widget.
    /// </summary>
    public static void SetActiveSwitchSafe(this UIWidgetSwitcherBoolean? target, bool isActive) =>
        target.OrNull()?.SetActiveSwitch(isActive);

    public static void SetActiveSwitchSafe(this UIWidgetSwitcherList? target, string? key) => target.OrNull()?.SetActiveSwitch(key);

    public static void SetActiveSwitchSafe(this UIWidgetSwitcherList? target, int index) => target.OrNull()?.SetActiveSwitch(index);

    [Listed]
    public static void SetInactiveAllSafe(this UIWidgetSwitcherBoolean? target) => target.OrNull()?.SetInactiveAll();

    [Listed]
    public static void SetInactiveAllSafe(this UIWidgetSwitcherList? target) => target.OrNull()?.SetInactiveAll();

    /// <summary>Shows each element of `data` in the item with the same index, and hides the items that are left over.</summary>
    public static void ShowEach<TItem, TData>(this IReadOnlyList<TItem> items, IReadOnlyList<TData> data, Action<TItem, TData> show)
        where TItem : Component
    {
        // The loop runs over the items, not the data. With five items and three data, items 0 to 2
        // are shown and 3 and 4 hidden; with three items and five data, the last two data are left
        // out.
        for (var i = 0; i < items.Count; i++)
        {
            // Set before `show` is called, so `show` can change the state again for its own item.
            items[i].Owner.Active = i < data.Count;
            if (i < data.Count)
                show(items[i], data[i]);
        }
    }

    // The methods below subscribe a listener until the returned object is disposed. For a missing or dead widget they do nothing.

    public static IDisposable OnValueChangedAddListenerSafe(this Toggle? target, Action<bool> listener) =>
        target.IsAlive() ? target.Changed.Listen(listener) : R3.Disposable.Empty;

    /// <summary>
    /// The empty disposable lets callers store and dispose the result without a null check.
    /// </summary>
    public static IDisposable OnValueChangedAddListenerSafe(this Slider? target, Action<double> listener) =>
        target.IsAlive() ? target.Changed.Listen(listener) : R3.Disposable.Empty;

    /// <summary>
    /// Listens to `Ended` rather than to a change event, unlike the methods for `Toggle` and
    /// `Slider`.
    /// </summary>
    [Listed]
    public static IDisposable OnEndEditAddListenerSafe(this TextField? target, Action<string> listener) =>
        target.IsAlive() ? target.Ended.Listen(listener) : R3.Disposable.Empty;
}
