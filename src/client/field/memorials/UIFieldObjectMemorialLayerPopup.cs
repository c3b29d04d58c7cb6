using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>What a memorial is, and how far the player has come with it.</summary>
public sealed class UIFieldObjectMemorialLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _state = null!;

    [Required]
    private Label _txtmDesc = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        (TargetFieldObject as FieldObjectMemorial)?.OnUpdate.Listen(_disposables, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (TargetFieldObject is not FieldObjectMemorial memorial)
            return;
        _state.Show(StringTable.GetUIString($"MemorialState_{(int)memorial.State}"));
        _txtmDesc.Text = memorial.IsRestored
            ? StringTable.GetMemorialDescString(memorial.Node.Id) ?? ""
            : StringUtil.FormatUI("Memorial_Unknown");
        ShowActions(EAction.None);
    }
}
