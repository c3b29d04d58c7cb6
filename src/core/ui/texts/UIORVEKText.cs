using DataCenter;
using Engine;
using R3;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>The label of every screen. Its template says what fills it: the id of a text, a running time, or else the code.</summary>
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

    /// <summary>A text id alone means StringID, or BuiltInStringID.</summary>
    public EBinding binding;

    [RowOf("StringUI")]
    public string SelectedStringId = "";

    [RowOf("StringBuiltInUI")]
    public string SelectedBuiltInStringId = "";
    public ETimeFormat timeFormat;

    /// <summary>What does not fit gives way to three dots instead of becoming smaller.</summary>
    public bool showEllipsisOnOverflow
    {
        get => CutOff;
        set => (CutOff, Wrap, LeastScale) = (value, !value, value ? 1 : 0.8f);
    }

    /// <summary>Resolves the text's id anew, in the language that is shown now.</summary>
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
            Text = StringTable.GetUIString(SelectedStringId) ?? "";
        else if (binding == EBinding.BuiltInStringID)
            Text = StringTable.GetBuiltInUIString(SelectedBuiltInStringId) ?? "";
    }

    public virtual void OnDeinitializeComponent()
    {
        _isInitialized = false;
        StopTime();
    }

    /// <summary>
    /// A moment, as the template's time format shows it; how long ago or until keeps running while the label is shown. Only for a label
    /// that is bound to a time.
    /// </summary>
    public void SetTime(DateTime time)
    {
        if (!ShowsTime)
            return;
        _targetDateTime = time;
        ObserveTime();
    }

    /// <summary>A span, once.</summary>
    public void SetTime(TimeSpan span, bool forceSetAsString = false)
    {
        if (!forceSetAsString && !ShowsTime)
            return;
        StopTime();
        Text = GetTimeString(span, timeFormat);
    }

    /// <summary>The template has bound it to a time and given it a format.</summary>
    public bool ShowsTime => binding == EBinding.Time && timeFormat != ETimeFormat.None;

    [Listed]
    public float GetPreferredWidth(string text) => Measure(text).X;

    protected override void OnCreated()
    {
        // One that no UIBase looks after.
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
