namespace Verdanth;

/// <summary>The widget in which one parameter of a command is filled in.</summary>
public abstract class UICheatCommandParamBase : Component
{
    private Label? _txtTitle;
    private Label? _txtDesc;

    public void SetCheatParamData(DataCenter.CheatCommand.ParamNode parameter, Action changed)
    {
        _txtTitle.SetTextSafe(parameter.Title);
        _txtDesc.SetTextSafe(parameter.Desc);
        BindCallback(changed);
    }

    public abstract string GetParamString();

    protected abstract void BindCallback(Action changed);
}
