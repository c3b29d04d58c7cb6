using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Whose a city is and how strong.</summary>
public sealed class UIFieldObjectCityLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private Picture _userThumbnail = null!;

    [Required]
    private Label _txtzAllianceFullName = null!;

    [Required]
    private Label _txtzGodPower = null!;

    [Required]
    private Label _txtzKillCount = null!;

    [Required]
    private UIORVEKButton _btnEntrance = null!;
    private SC_GET_CITY_OBJECT_DATA? _cityMessageData;

    public override void SetObject(FieldObjectCommon one, object? details)
    {
        _cityMessageData = details as SC_GET_CITY_OBJECT_DATA;
        base.SetObject(one, details);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnEntrance.OnClick.Listen(
            _disposables,
            () =>
            {
                CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
                Close();
            }
        );
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (TargetFieldObject is not FieldObjectCity city || _cityMessageData is not { } owner)
            return;
        if (DataContext.Tables.ProfileImage.GetDataNode(owner.characterImage)?.ImagePath is { } face)
            _userThumbnail.Sprite = Assets.Get<Sprite>(face).EndWith(_disposables).Value;
        _txtzAllianceFullName.Text =
            owner.allianceName.Length == 0
                ? StringTable.GetUIString("None") ?? ""
                : Markup.Literal(StringUtil.GetAllianceInitialAndName(owner.allianceName, city.AllianceInitial));
        _txtzGodPower.Text = (city.IsMyCity ? GovernorManager.Instance.CharacterInfo.GodPower : owner.godPower).ToThousandSeperated();
        _txtzKillCount.Text = owner.killsCount.ToThousandSeperated();
        _btnEntrance.Owner.Active = city.IsMyCity;
        ShowMarch(!city.IsMine(), city.IsAlly() ? "MapObject_Support" : "MapObject_Attack");
    }
}
