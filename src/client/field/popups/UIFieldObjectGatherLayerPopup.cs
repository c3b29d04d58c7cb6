/*
 * Draws a gather point from the map object `Place` and from its GatherUpdater, which holds the
 * details of the gathering. Changes of the updater or of the amount only lead to UpdateProperty,
 * while a change of the gatherer restarts the updater through AskAgain. UpdateProperty takes the
 * amount and the collector's name from the updater while a gathering goes on, and otherwise from
 * the map object.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The panel of a gather point: the resource, the amount left, the player who gathers it, and the progress of the player's own troop.
/// </summary>
public sealed class UIFieldObjectGatherLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private Picture _imgFrontIcon;

    [Required]
    private FieldFact _capacity,
        _collector,
        _alliance,
        _progress,
        _nextPiece,
        _remainTime;

    [Required]
    private Slider _sliderTimer;

    [Required]
    private UIORVEKButton _btnGather,
        _btnReturnToHome,
        _btnCollectorProfile,
        _btnIcon;

    /// <summary>
    /// Null if the panel has no object or one of another kind, so each use has to allow for that.
    /// </summary>
    private FieldObjectGatherable? Place => TargetFieldObject as FieldObjectGatherable;

    /// <summary>The gather point if the player can gather there, otherwise null. Tutorials ask for it.</summary>
    public override IFieldObject? GetTutorialFieldObject() =>
        Place is { CanGather: true } place && place.GetResearchRefusal() is null ? place : null;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Place is not { } place)
            return;
        place.GatherUpdater.OnUpdateEvent.Listen(_disposables, _ => UpdateProperty());
        place.OnAmountChanged.Listen(_disposables, _ => UpdateProperty());
        place.OnGathererChanged.Listen(_disposables, _ => AskAgain(place));
        // Ties the updater to the lifetime of the panel's listeners; nothing else here stops it
        // when the panel goes away.
        _disposables.OnEnd(place.StopGatherUpdater);
        OnClick(_btnGather, place.RequestMarch);
        OnClick(_btnReturnToHome, ReturnToHome);
        // The id is read at the click and not now, since the gatherer may change while the panel
        // is open.
        OnClick(_btnCollectorProfile, () => ScreenShortcuts.OpenProfilePopup(place.GatherUpdater.GatherCharacterId).Forget());
        OnClick(_btnIcon, ShowResourceName);
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (Place is not { } place)
            return;
        var details = place.GatherUpdater;
        if (place.DataNode?.ResourceDataNode is { } resource)
            _imgFrontIcon.SetSpriteSafe(StuffUtil.GetIcon(resource.StuffType, resource.StuffId));
        _capacity.Show((details.IsGathering ? details.CurrentBalanceAmount : place.TotalAmount).ToThousandSeperated());
        _collector.Show(GetCollectorName(place));
        _btnCollectorProfile.Owner.Active = details.IsGathering;
        _alliance.Show(AllianceOrNone(details.AllienceInitial, details.AllienceName));

        // Both conditions are needed: at a point where another player gathers, the slider is
        // hidden and the three lines below get null.
        var showsProgress = place.IsMine() && details.IsGathering;
        _sliderTimer.Owner.Active = showsProgress;
        _sliderTimer.Value = details.ProgressRatio;
        _progress.Show(
            showsProgress ? $"{details.CurrentLoadAmount.ToThousandSeperated()} / {details.MaxLoadAmount.ToThousandSeperated()}" : null
        );
        // The two countdowns have different ends: this one runs to the updater's EndDate, and only
        // if the gathering is one by one, the next one to the endTime in the gather data.
        _nextPiece.CountDown(showsProgress && details.IsOneByOne ? details.EndDate : null);
        _remainTime.CountDown(showsProgress ? details.Data?.gatherData.endTime : null);

        _btnGather.Owner.Active = place.CanGather;
        // If the player cannot gather here, the refusal stays null, so ShowActions below gets no
        // research reason either.
        var refusal = place.CanGather ? place.GetResearchRefusal() : null;
        _btnGather.State = StateOf(refusal is null);
        _btnReturnToHome.Owner.Active = place.IsMine();
        ShowActions(place.IsOpponentOrEnemy() ? EAction.Scout | EAction.Attack : EAction.None, refusal);
    }

    // Returns the name of the player who gathers at the point. If the server has sent no details, the name comes from the troop on the map.
    private static string GetCollectorName(FieldObjectGatherable place)
    {
        if (place.GatherUpdater is { IsGathering: true } details)
            return NameOrNone(details.GathererAllianceInitial, details.GathererCharacterName);
        // The troop's name goes through Markup.Literal, so that characters in it are not read as
        // rich text tags.
        return place.GatheringTroop is { } troop ? Markup.Literal(troop.GetName()) : StringUtil.FormatUI("MapObject_Nobody");
    }

    private static void AskAgain(FieldObjectGatherable place)
    {
        // Stopped first, so that the updater does not go on with the previous gatherer's details
        // while the new ones are requested.
        place.StopGatherUpdater();
        place.RefreshGatherUpdater().Forget();
    }

    private void ReturnToHome()
    {
        // If the troop has already left the point, no order is sent, but the panel still closes.
        Place?.GatheringTroop?.RequestMoveToHome();
        Close();
    }

    private void ShowResourceName()
    {
        if (Place is not { } place)
            return;
        // The name follows from the point's object type and not from the resource row behind the
        // icon, so it does not depend on that row.
        var name = StringTable.GetCurrencyNameString(GatherPopupIconResource.GetGatherResourceName(place.GatherObjectType));
        UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_StuffIcon_AllianceCurrency", _btnIcon.Owner, tooltip => tooltip.SetText(name));
    }
}
