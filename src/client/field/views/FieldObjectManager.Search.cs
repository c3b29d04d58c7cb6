using System.Numerics;
using DataCenter;

namespace Verdanth;

// Searches the map for the kind of object that the player has chosen, and flies the camera to what was found.
public sealed partial class FieldObjectManager
{
    private const float SearchFlightSeconds = 1;

    // If the player repeats a search within this time, the camera flies to the next object that was found. When one of the player's troops
    // has been sent there meanwhile, the server is asked again.
    private static readonly TimeSpan RepeatTime = TimeSpan.FromSeconds(15);

    private Running? _focusing;

    /// <summary>The player's last search on the present field. It is empty when the player comes to another field.</summary>
    public LatestFieldSearchInfo LatestFieldSearchInfo { get; private set; } = new();

    /// <summary>Searches the map for the kind of object that `row` names. Does nothing if the last search was only a moment ago.</summary>
    public async Task Search(DataCenter.FieldObjectSearch.DataNode row)
    {
        var search = LatestFieldSearchInfo;
        if (!search.IsPossibleFieldSearch())
            return;
        var isRepeated =
            search.SearchLevel == row.Level
            && search.SearchDetailType == row.DetailType
            && TimeUtil.Now - search.LatestFieldSearchTime < RepeatTime
            && search.SearchResultList.ElementAtOrDefault(search.SearchResultIndex) is { } next
            && !TroopManager.Instance.GetPlayerUserTroops().Any(troop => troop.MoveTargetObjectId == next.objectId);
        search.LatestFieldSearchTime = TimeUtil.Now;
        if (isRepeated)
        {
            FocusToSearchedFieldObject();
            return;
        }
        search.SearchLevel = row.Level;
        search.SearchDetailType = row.DetailType;
        ResetSearchResult();
        if (ForcedTutorialManager.IsLeading)
        {
            _field.Run(FocusTutorialToSearchedFieldObject);
            return;
        }
        var reply = await NetworkManager.Instance.Send<SC_SEARCH_FIELD>(new CS_SEARCH_FIELD { searchTemplateId = row.TemplateId });
        if (reply is not null && search == LatestFieldSearchInfo)
            ProcessSearchResult(reply);
    }

    public void ResetSearchResult()
    {
        LatestFieldSearchInfo.SearchResultList.Clear();
        LatestFieldSearchInfo.SearchResultIndex = 0;
    }

    public void ProcessSearchResult(SC_SEARCH_FIELD message)
    {
        if (message.result != EResultCS.Success)
            return;
        var finds = message.data.FindAll(static find => find is not null && WorldUtil.IsInWorld(find.position));
        if (finds.Count == 0)
        {
            UIToastManager.Instance.ShowToastFormat("FieldSearchNoResult", SearchedName);
            LatestFieldSearchInfo.SearchDetailType = "";
            return;
        }
        LatestFieldSearchInfo.SearchResultList.AddRange(finds);
        FocusToSearchedFieldObject();
    }

    /// <summary>
    /// Removes the results of the player's last search, and flies to an event's monster. `find` is null if the server has not found the
    /// monster.
    /// </summary>
    public void ProcessSearchVozizid(FieldObjectData? find)
    {
        ResetSearchResult();
        LatestFieldSearchInfo.SearchDetailType = "";
        if (find is not NPCData npc)
            return;
        var row = DataContext.Tables.NpcLevel.GetDataNodeByIndex(npc.npcTemplateId);
        Focus(npc, StringTable.GetNpcNameString(row?.Id ?? ""), saysWhenGone: false);
    }

    /// <summary>Flies to the next object that the search has found. After the last one it begins again with the first.</summary>
    public void FocusToSearchedFieldObject()
    {
        var search = LatestFieldSearchInfo;
        if (search.SearchResultList.Count == 0)
            return;
        var find = search.SearchResultList[search.SearchResultIndex];
        search.SearchResultIndex = (search.SearchResultIndex + 1) % search.SearchResultList.Count;
        Focus(find, SearchedName);
    }

    /// <summary>Flies to an object and returns the component that draws it; null when none appears in time.</summary>
    public async Task<FieldObjectBase?> FlyToObject(long objectId, Vector2 position, CancellationToken token)
    {
        var settings = CameraSettingResource.Instance;
        if (!LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod))
            await settings.TryCameraAction(CameraActionTargetType.Field).WaitAsync(token);
        if (GetFieldObject(objectId) is null)
            await CameraManager.Instance.FlyTo(position, SearchFlightSeconds).WaitAsync(token);
        if (await GetSearchingObject(objectId, token) is not { FieldObjectData: { } found })
            return null;
        await settings.TryCameraAction(found).WaitAsync(token);
        return GetFieldObject(objectId);
    }

    public async Task<FieldObjectBase?> GetSearchingObject(long objectId, CancellationToken token)
    {
        var end = GameClock.Time + EGeneralSetting.FieldSearchSpawnWaitingTime.GetNodeValue() / 1000d;
        await Wait.Until(() => GetFieldObject(objectId) is not null || GameClock.Time >= end, token);
        return GetFieldObject(objectId);
    }

    private string? SearchedName => StringTable.GetFieldSearchString(LatestFieldSearchInfo.SearchDetailType);

    // Flies to the tutorial's enemy, which every search within the tutorial finds without asking the server.
    private async Task FocusTutorialToSearchedFieldObject(CancellationToken token)
    {
        UIManager.Instance.TutorialOpenedUIClose();
        if (FieldObjectContextManager.Instance.GetTutorialNPC() is not { } npc)
            return;
        await FlyToObject(npc.ObjectId, npc.GetWorldPosition(), token);
        ForcedTutorialManager.Instance.ClearStep(EForcedTutorialAction.GuideEffect, "Guide_FieldSearch");
    }

    private void Focus(FieldObjectData find, string? name, bool saysWhenGone = true)
    {
        _focusing?.Dispose();
        var search = LatestFieldSearchInfo;
        UIManager.Instance.CloseAll();
        var isInFog = !FieldGame.Current.IsAreaVisible(find.position, 0);
        if (isInFog && find.type == EFieldObjectType.NPC)
            UIToastManager.Instance.ShowToastFormat("FailedNpcObjectInFogUnselectable", name);
        else if (isInFog)
            UIToastManager.Instance.ShowToastFormat("FailedGatherObjectInFogUnselectable", name);
        _focusing = _field.Run(async token =>
        {
            // Waits for the next frame. If the camera is there already, the player's tap on the search button is still being handled, and
            // would remove the pointing hand at once.
            await Wait.NextFrame(token);
            await UISceneManager.Instance.ShowLand().WaitAsync(token);
            if (await FlyToObject(find.objectId, find.position, token) is { } view)
                IndicatorManager.Instance.FocusQuestToWorldSpace(view.Owner, indicate: true, effect: false);
            else if (!isInFog)
            {
                // If the object has disappeared in the meantime, removes it from the list, so that the player's next search leads to
                // another one.
                if (search.SearchResultList.Remove(find))
                    search.SearchResultIndex = Math.Max(0, search.SearchResultIndex - 1);
                if (search.SearchResultList.Count > 0)
                    UIToastManager.Instance.ShowToast("DespawnedTargetFieldObject");
                else if (saysWhenGone)
                    UIToastManager.Instance.ShowToastFormat("FieldSearchNoResult", name);
            }
        });
    }
}
