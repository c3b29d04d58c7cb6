using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Whose a city is, how strong, and which titles it bears. Its buttons follow from whose side it is on.</summary>
public sealed class UIFieldObjectCityLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _alliance = null!,
        _godPower = null!,
        _killCount = null!;

    [Required]
    private UIORVEKButton _btnEntrance = null!,
        _btnAssist = null!,
        _btnUserInfo = null!,
        _btnKingdomTitle = null!,
        _btnImgKingdomTitle = null!;

    private List<Picture> _imgKingdomTitles = [];
    private SC_GET_CITY_OBJECT_DATA? _cityMessageData;

    private FieldObjectCity? City => TargetFieldObject as FieldObjectCity;

    public override void SetObject(FieldObjectCommon one, object? details)
    {
        _cityMessageData = details as SC_GET_CITY_OBJECT_DATA;
        base.SetObject(one, details);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (City is not { } city)
            return;
        city.OnKingdomTitleChanged.Listen(_disposables, _ => UpdateProperty());
        city.OnObjectBuffEffectChanged.Listen(_disposables, _ => UpdateProperty());
        OnClick(_btnEntrance, Enter);
        OnClick(_btnUserInfo, () => ScreenShortcuts.OpenProfilePopup(city.CharacterId).Forget());
        OnClick(_btnAssist, () => AssistCarriageManager.Instance.CS_ASSIST_POPUP(city.CharacterId, city.Nickname));
        OnClick(_btnKingdomTitle, () => Run(token => Appoint(token)));
        OnClick(_btnImgKingdomTitle, () => ShowTitles(city));
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (City is not { } city || _cityMessageData is not { } owner)
            return;
        _alliance.Show(NameOrNone(city.AllianceInitial, owner.allianceName));
        _godPower.Show((city.IsMyCity ? GovernorManager.Instance.CharacterInfo.GodPower : owner.godPower).ToThousandSeperated());
        _killCount.Show(owner.killsCount.ToThousandSeperated());

        _btnEntrance.Owner.Active = city.IsMyCity;
        _btnAssist.Owner.Active = city.IsAlly();
        if (city.IsOpponentOrEnemy())
            ShowActions(EAction.Scout | EAction.Rally | EAction.Attack);
        else
            ShowActions(city.IsAlly() ? EAction.Support : EAction.None);
        UpdateKingdomTitleInfo(city);
    }

    private void UpdateKingdomTitleInfo(FieldObjectCity city)
    {
        var myTitle = MyCharacterContextManager.Instance.MyCityData?.KingdomTitleTemplateId ?? 0;
        _btnKingdomTitle.Owner.Active = !IsVisiting && KingdomTitleManager.Instance.CanAppointTitle(myTitle, city.KingdomTitleTemplateId);
        var titles = BuffManager.GetKingdomTitleBuffDatas(city.BuffEffects).ToList();
        _btnImgKingdomTitle.Owner.Active = titles.Count > 0;
        for (var i = 0; i < _imgKingdomTitles.Count; i++)
        {
            _imgKingdomTitles[i].Owner.Active = i < titles.Count;
            if (i < titles.Count)
                _imgKingdomTitles[i].Sprite = StuffUtil.FindIcon(titles[i].BuffIcon);
        }
    }

    private void ShowTitles(FieldObjectCity city)
    {
        var names = BuffManager.GetKingdomTitleBuffDatas(city.BuffEffects).Select(static row => StringTable.GetBuffNameString(row.Id));
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_BuffInfoName",
            _btnImgKingdomTitle.Owner,
            tooltip => tooltip.SetText(string.Join("<br>", names))
        );
    }

    private void Enter()
    {
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
        Close();
    }

    private async Task Appoint(CancellationToken token)
    {
        var reply = await NetworkManager.Instance.Send<SC_KINGDOMTITLE_TIER_DATA>(new CS_KINGDOMTITLE_TIER_DATA());
        if (reply is null || token.IsCancellationRequested || IsClosingOrClosed)
            return;
        UIManager.Instance.OpenPopupAsync("UIKingdomTitleAppointPopup");
        Close();
    }
}
