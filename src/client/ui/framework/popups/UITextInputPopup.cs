using Engine;
using R3;

namespace Verdanth;

/// <summary>Takes a text from the player and tells it when it closes.</summary>
public class UITextInputPopup : UIPopupBase
{
    protected TextField? _inputField;

    public string InputString { get; protected set; } = "";

    /// <summary>The last text, once a closing.</summary>
    public Subject<string> TextInputClosedEvent { get; } = new();

    public virtual void OnInputValueChanged(string input) => InputString = input;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _inputField.OrNull()?.Changed.Listen(_disposables, OnInputValueChanged);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        TextInputClosedEvent.OnNext(InputString);
        // A popup from the pool begins with an empty field.
        InputString = "";
        _inputField.OrNull()?.SetQuietly("");
    }
}

/// <summary>
/// Its first button only works when the player has typed a given text exactly, such as the name of what is to be given up.
/// </summary>
public class UITextComparePopup : UITextInputPopup
{
    /// <summary>Set by the opener's action.</summary>
    public string TargetString = "";

    public EUIButtonState Button1State { get; private set; }

    protected virtual bool IsMatching => InputString == TargetString;

    public override void OnInputValueChanged(string input)
    {
        base.OnInputValueChanged(input);
        ShowState();
    }

    public override void OnButton1Clicked()
    {
        if (IsMatching)
            base.OnButton1Clicked();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        ShowState();
    }

    private void ShowState()
    {
        Button1State = IsMatching ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        if (_button1?.Button.OrNull() is { } button)
            button.State = Button1State;
    }
}
