/*
 * Fills the panel of a city from two sources: the map object, read through `City`, and the
 * server's answer about the owner, kept in `_cityMessageData`. SetObject stores the answer,
 * HandleInitialize binds events and buttons, and UpdateProperty draws from both sources. Events
 * about the title or the buffs only redraw, while a change of alliance first fetches a new answer
 * in RenewOwner. As long as either source is missing, UpdateProperty stops after its base part.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The panel of a city: its owner, power and titles, with buttons that depend on whether the owner is an ally.</summary>
public sealed class UIFieldObjectCityLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _alliance,
        _godPower,
        _killCount;

    [Required]
    private UIORVEKButton _btnEntrance,
        _btnAssist,
        _btnUserInfo,
        _btnKingdomTitle,
        _btnImgKingdomTitle;

    // The picture of the city. The base class's `_thumbnail`, in which other panels show their object, shows the face of the city's owner
    // here.
    [Required]
    private UIFieldObjectThumbnail _view;

    private List<Picture> _imgKingdomTitles = [];
    private SC_GET_CITY_OBJECT_DATA? _cityMessageData;

    private FieldObjectCity? City => TargetFieldObject as FieldObjectCity;

    public override void SetObject(FieldObjectCommon one, object? details)
    {
        // Stored before the base call, so that a redraw during that call finds this city's answer
        // and not the previous one. Details of another type become null.
        _cityMessageData = details as SC_GET_CITY_OBJECT_DATA;
        base.SetObject(one, details);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (City is not { } city)
            return;
        city.OnKingdomTitleChanged.Listen(_disposables, _ => UpdateProperty());
        city.OnAllianceChanged.Listen(_disposables, _ => Run(token => RenewOwner(city, token)));
        city.OnObjectBuffEffectChanged.Listen(_disposables, _ => UpdateProperty());
        // The button to give a title is only shown if the player's own title allows it, and not for cities of other kingdoms.
        KingdomTitleManager.Instance.OnKingdomTitleTierData.Listen(_disposables, _ => UpdateKingdomTitleInfo(city));
        OnClick(_btnEntrance, Enter);
        OnClick(_btnUserInfo, () => ScreenShortcuts.OpenProfilePopup(city.CharacterId).Forget());
        OnClick(_btnAssist, () => AssistCarriageManager.Instance.CS_ASSIST_POPUP(city.CharacterId, city.Nickname));
        OnClick(_btnKingdomTitle, () => Run(token => Appoint(token)));
        OnClick(_btnImgKingdomTitle, () => UITooltipBuffList.Show(_btnImgKingdomTitle.Owner, city.BuffEffects));
    }

    // Fetches the owner's details again, since the city's data contain only the alliance's initial and not its name.
    private async Task RenewOwner(FieldObjectCity city, CancellationToken token)
    {
        // The panel may be closed or show another object by the time the answer comes, so the city
        // of the request is compared with the present one. Without a usable answer the old data
        // stay.
        if (await city.AskForOwner() is not SC_GET_CITY_OBJECT_DATA owner || token.IsCancellationRequested || city != City)
            return;
        _cityMessageData = owner;
        UpdateProperty();
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (City is not { } city || _cityMessageData is not { } owner)
            return;
        _view.Show(Verdanth.City.GetPictureAddress(city.CivilType, city.Age), FieldObjectPictures.GetBannerColor(city));
        _alliance.Show(AllianceOrNone(city.AllianceInitial, owner.allianceName));
        // For the player's own city the power comes from the player's character data, since the
        // answer is only as recent as the last request.
        _godPower.Show((city.IsMyCity ? GovernorManager.Instance.CharacterInfo.GodPower : owner.godPower).ToThousandSeperated());
        _killCount.Show(owner.killsCount.ToThousandSeperated());

        _btnEntrance.Owner.Active = city.IsMyCity;
        // One refusal serves both the assist button and the Support action. For a city that is no
        // ally it stays null, and the assist button is hidden anyway.
        var assistRefusal = city.IsAlly() ? AssistCarriageManager.GetRefusal() : null;
        _btnAssist.Owner.Active = city.IsAlly();
        _btnAssist.State = StateOf(assistRefusal is null);
        if (city.IsOpponentOrEnemy())
            ShowActions(EAction.Scout | EAction.Rally | EAction.Attack);
        else
            ShowActions(city.IsAlly() ? EAction.Support : EAction.None, assistRefusal);
        UpdateKingdomTitleInfo(city);
    }

    /// <summary>
    /// Needs only the city and not the owner's answer, so the event about title tiers can call it
    /// directly.
    /// </summary>
    private void UpdateKingdomTitleInfo(FieldObjectCity city)
    {
        _btnKingdomTitle.Owner.Active =
            !IsVisiting
            && MyCharacterContextManager.Instance.IsMyServerOriginId(city.ServerId)
            && KingdomTitleManager.CanAppointTitle(KingdomTitleManager.MyTitle, city.KingdomTitleTemplateId);
        var titles = BuffManager.GetKingdomTitleBuffDatas(city.BuffEffects).ToList();
        _btnImgKingdomTitle.Owner.Active = titles.Count > 0;
        // Runs over the pictures and not the titles, so leftover pictures are switched off. With 3
        // pictures and 2 titles, the first two get icons and the third is hidden; titles beyond
        // the last picture are not drawn.
        for (var i = 0; i < _imgKingdomTitles.Count; i++)
        {
            _imgKingdomTitles[i].Owner.Active = i < titles.Count;
            if (i < titles.Count)
                _imgKingdomTitles[i].Sprite = StuffUtil.FindIcon(titles[i].BuffIcon);
        }
    }

    private void Enter()
    {
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
        Close();
    }

    private async Task Appoint(CancellationToken token)
    {
        var isAnswered = await KingdomTitleManager.RequestHolders();
        if (!isAnswered || token.IsCancellationRequested || IsClosingOrClosed || City is not { } city)
            return;
        // Close follows without waiting for the new popup, so the callback uses the local `city`
        // and does not read `City` from a panel that may be gone.
        _ = UIManager.Instance.OpenPopupAsync<UIKingdomTitleAppointPopup>("UIKingdomTitleAppointPopup", popup => popup.SetData(city));
        Close();
    }
}
