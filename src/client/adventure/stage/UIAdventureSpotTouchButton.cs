using System.Numerics;

namespace Verdanth;

/// <summary>The button over one of the player's slots on the field. A tap opens the formation window for this slot.</summary>
public sealed class UIAdventureSpotTouchButton : UIWidget
{
    [Required]
    private UIORVEKButton _btn;

    [Required]
    private SceneObject _plus;

    private MyTroopsSettingData _settings = null!;
    private TroopSlot? _slotData;

    public void SetData(MyTroopsSettingData settings, TroopSlot slot) => (_settings, _slotData) = (settings, slot);

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _btn.OnClick.Listen(_subscriptions, () => _settings.Organize(_slotData!));
    }

    protected override void OnLateFrame()
    {
        if (_slotData is null || Lens.Main is not { } lens)
            return;
        _plus.Active = _slotData.Placement is null;
        Owner.MakeRect().Offset = Owner.Parent!.MakeRect().FromScreen(lens.ToScreen(new Vector3(_slotData.Position, 0)));
    }
}
