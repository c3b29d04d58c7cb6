using Engine;

namespace Verdanth;

/// <summary>A parameter that is typed.</summary>
public sealed class UICheatCommandParam_CommonInputField : UICheatCommandParamBase
{
    [Required]
    private TextField _inputFieldParam = null!;

    public override string GetParamString() => _inputFieldParam.Text;

    protected override void BindCallback(Action changed) => _inputFieldParam.Changed.Listen(Life, _ => changed());
}
