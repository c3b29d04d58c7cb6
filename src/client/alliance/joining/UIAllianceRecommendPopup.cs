namespace Verdanth;

/// <summary>
/// Offers one open alliance to a player who has none. `AllianceRecommender` opens the window, and joins the alliance when the player
/// accepts.
/// </summary>
public sealed class UIAllianceRecommendPopup : UIAlliancePopupBase
{
    [Required]
    private UIAllianceInfoWidget _card;

    public AllianceListingViewData? AllianceData { get; set; }

    /// <summary>Opens the alliance list on top of the offer, which closes together with the list.</summary>
    public override void OnButton2Clicked() => BrowseList().Forget();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.OnChangeEvent.Listen(_disposables, () => Close());
        if (AllianceData is not null)
            _card.SetData(AllianceData, isApplicant: false);
    }

    private async Task BrowseList()
    {
        if (await UIAllianceListPopup.Open() is { } list && IsStillOpen)
            list.ClosedEvent.Subscribe(_disposables, _ => Close());
    }
}
