namespace Verdanth;

/// <summary>The widget of a parameter that is typed as text.</summary>
public sealed class UICheatCommandParam_CommonInputField : UICheatCommandParamBase
{
    [Required]
    private TextField _inputFieldParam;

    public override string GetParamString() => _inputFieldParam.Text;

    protected override void BindCallback(Action changed) => _inputFieldParam.Changed.Listen(Life, _ => changed());
}
