/*
 * Lists other players' troops at the player's city, using the fetching, sorting and counting of
 * `Stations`. `Open` fetches the station before the window appears, and `UpdateProperty` turns it
 * into rows with a button for sending the troop home. After a successful deport the list is
 * updated.
 */
namespace Verdanth;

/// <summary>The allies' troops in the player's own city, and those on their way to it. The player can send any of them home.</summary>
public sealed class UIAllianceSupportTroopPopup : UIStationPopupBase
{
    [Required]
    private UIORVEKButton _btnHistory;

    /// <summary>Fetches the list of troops, and then opens the window.</summary>
    public static async Task Open()
    {
        if (MyCharacterContextManager.Instance.MyCityData is not { } city)
            return;
        var station = await UIManager.Instance.AskBeforeOpening(
            "UIAllianceSupportTroopPopup",
            () => Stations.Fetch(city, GameStarter.CancellationTokenOnGameExit)
        );
        if (station is not null)
            _ = UIManager.Instance.OpenPopupAsync<UIAllianceSupportTroopPopup>(
                "UIAllianceSupportTroopPopup",
                popup => popup.SetData(city, station)
            );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnHistory.OnClick.Listen(_disposables, () => _disposables.Run(UIAllianceSupportTroopLogPopup.Open));
    }

    protected override void UpdateProperty(FieldObjectStayableBase place, StationData station)
    {
        // No troop takes precedence here, so `firstId` is 0 and those that stay are ordered by how
        // long they have stayed.
        var guests = Stations.List(
            station,
            firstId: 0,
            static troop => !MyCharacterContextManager.Instance.IsMyCharacter(troop.characterId)
        );
        // The count is taken from the filtered list, so it leaves out the player's own soldiers
        // but includes guests still marching.
        ShowTroops(guests, Stations.CountSoldiers(guests.Select(static one => one.Troop)), row => row.OfferDeport(OnDeportClicked));
    }

    /// <summary>
    /// The token ends the waiting together with `_disposables`. A request that has already been
    /// sent is not taken back by that.
    /// </summary>
    private void OnDeportClicked(long troopId) =>
        _disposables.Run(async token =>
        {
            if (!await UIManager.Instance.AskAsync("UIAllianceSupportTroopExpelPopup").WaitAsync(token))
                return;
            var request = new CS_ALLIANCE_CITY_STATION_DEPORT { cityObjectId = FieldObject!.ObjectId, deportObjectId = troopId };
            var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_CITY_STATION_DEPORT>(request).WaitAsync(token);
            if (reply?.result == EResultCS.Success)
                UpdateStationInfo();
        });
}
