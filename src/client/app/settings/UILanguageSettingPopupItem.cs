using DataCenter;
using LanguageRow = DataCenter.LanguageSetting.DataNode;

namespace Verdanth;

/// <summary>A language that can be chosen, named in that language.</summary>
public sealed class UILanguageSettingPopupItem : UIWidget
{
    private Label? _txtName;
    private SceneObject? _goCheckBox;
    private UIORVEKButton? _uiorvekButton;

    public Signal<UILanguageSettingPopupItem> ClickedEvent { get; } = new();

    /// <summary>The language's row; null stands for any language.</summary>
    public LanguageRow? DataNode { get; private set; }

    public void SetData(LanguageRow? row) => DataNode = row;

    /// <summary>Marks the language as chosen. It cannot be tapped again then.</summary>
    public void Select() => Show(EUIButtonState.Disable);

    public void ReleaseSelect() => Show(EUIButtonState.Normal);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _txtName.SetTextSafe(StringTable.GetLanguageNameString(DataNode is null ? "any" : TextLanguages.CodeOf(DataNode.Id)));
        _uiorvekButton?.OnClick.Listen(_disposables, () => ClickedEvent.Raise(this));
    }

    private void Show(EUIButtonState state)
    {
        _uiorvekButton.SetStateSafe(state);
        _goCheckBox.SetActiveSafe(state == EUIButtonState.Disable);
    }
}
