using R3;

namespace Verdanth;

/// <summary>Lets the player type a text, and emits it when the popup closes.</summary>
public class UITextInputPopup : UIPopupBase
{
    protected TextField? _inputField;

    public string InputString { get; protected set; } = "";

    /// <summary>Emits the typed text each time the popup closes.</summary>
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
/// A popup whose first button only works when the player has typed `TargetString` exactly, such as the name of what is to be given up.
/// </summary>
public class UITextComparePopup : UITextInputPopup
{
    /// <summary>The text that the player must type. Set it in the action that fills the popup.</summary>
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
