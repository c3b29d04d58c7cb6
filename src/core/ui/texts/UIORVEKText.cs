using DataCenter;
using R3;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>
/// The label that all screens use. Its template says what it shows: the text with an id, or a time. Otherwise code sets the text.
/// </summary>
public class UIORVEKText : Label, IUIInitializable
{
    public enum EBinding
    {
        None,
        StringID,
        Time,
        Fix,
        BuiltInStringID,
        CurrencyFormat_RoundUp,
        CurrencyFormat_RoundDown,
    }

    private DateTime? _targetDateTime;
    private IDisposable? _timeDisposable;
    private bool _isInitialized;

    /// <summary>Where the text comes from. If this is `None` and a text id is set, the label takes the text with that id.</summary>
    public EBinding binding;

    [RowOf("StringUI")]
    public string SelectedStringId = "";

    [RowOf("StringBuiltInUI")]
    public string SelectedBuiltInStringId = "";
    public ETimeFormat timeFormat;

    /// <summary>Whether a text that is too long ends in three dots instead of being wrapped and made smaller.</summary>
    public bool showEllipsisOnOverflow
    {
        get => CutOff;
        set => (CutOff, Wrap, LeastScale) = (value, !value, value ? 1 : 0.8f);
    }

    /// <summary>Sets the text that belongs to the label's text id, in the language that is shown now.</summary>
    public virtual void OnInitializeComponent()
    {
        _isInitialized = true;
        if (binding == EBinding.None)
        {
            if (SelectedStringId.Length > 0)
                binding = EBinding.StringID;
            else if (SelectedBuiltInStringId.Length > 0)
                binding = EBinding.BuiltInStringID;
        }
        if (binding == EBinding.StringID)
            Text = StringTable.GetUIString(SelectedStringId);
        else if (binding == EBinding.BuiltInStringID)
            Text = StringTable.GetBuiltInUIString(SelectedBuiltInStringId);
    }

    public virtual void OnDeinitializeComponent()
    {
        _isInitialized = false;
        StopTime();
    }

    /// <summary>
    /// Shows a date in the template's time format. If the format tells the time since or until the date, the text is kept up to date while
    /// the label is shown. Does nothing for a label that is not bound to a time.
    /// </summary>
    public void SetTime(DateTime time)
    {
        if (!ShowsTime)
            return;
        _targetDateTime = time;
        ObserveTime();
    }

    /// <summary>
    /// Shows a time span, which does not count down. `forceSetAsString` shows it also on a label that is not bound to a time.
    /// </summary>
    public void SetTime(TimeSpan span, bool forceSetAsString = false)
    {
        if (!forceSetAsString && !ShowsTime)
            return;
        StopTime();
        Text = GetTimeString(span, timeFormat);
    }

    /// <summary>Whether the template binds the label to a time and gives it a time format.</summary>
    public bool ShowsTime => binding == EBinding.Time && timeFormat != ETimeFormat.None;

    [Listed]
    public float GetPreferredWidth(string text) => Measure(text).X;

    protected override void OnCreated()
    {
        // A label outside any `UIBase` is not initialized by one.
        if (!_isInitialized)
            OnInitializeComponent();
    }

    protected override void OnActivated()
    {
        if (_targetDateTime is not null)
            ObserveTime();
    }

    private void StopTime()
    {
        _timeDisposable?.Dispose();
        _targetDateTime = null;
    }

    private void ObserveTime()
    {
        _timeDisposable?.Dispose();
        if (IsActive)
            _timeDisposable = TimeStringFormatter
                .GetTimeStringObservable(_targetDateTime!.Value, timeFormat)
                .Subscribe(Shown, text => Text = text);
        else
            Text = GetTimeString(_targetDateTime!.Value, timeFormat);
    }
}
