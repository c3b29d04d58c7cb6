using DataCenter;

namespace Verdanth;

/// <summary>
/// The carriages that bring goods to members of the player's alliance. Each row of their table is one carriage, with an index.
/// </summary>
public sealed class AssistCarriageManager : VanillaSingleton<AssistCarriageManager>
{
    // The indices of carriages that the server was asked to send, but that are not on the map yet.
    private readonly HashSet<int> _reserved = [];
    private bool _isSending;

    public override void Start() =>
        TroopManager
            .Instance.OnMyTroopSpawned.AddListener(troop =>
            {
                if (troop is FieldObjectAssistCarriage carriage)
                    _reserved.Remove(carriage.Index);
            })
            .EndWith(Disposables);

    /// <summary>Returns the lowest index whose carriage is at home; null when all are out.</summary>
    public int? GetFreeIndex()
    {
        var away = TroopManager
            .Instance.GetPlayerTroops(bWithScoutTroop: true)
            .OfType<FieldObjectAssistCarriage>()
            .Select(static one => one.Index);
        return DataContext
            .Tables.FieldObjectAssistCarriage.DataList.Select(static row => row.Index)
            .Except(away)
            .Except(_reserved)
            .Cast<int?>()
            .Min();
    }

    /// <summary>Whether a carriage can set out: it takes one of the places for marches.</summary>
    public static bool CanOrganizeAssistCarriage() => TroopManager.Instance.HasFreePlace;

    /// <summary>Returns why the player can send no goods at all; null when the city has a trading post.</summary>
    public static Refusal? GetRefusal()
    {
        var construction = ConstructionManager.Instance;
        if (construction.FindBuilding(EBuildingType.TradingPost) is not null)
            return null;
        return new Refusal("FailedNotTradingPost", construction.GetNextLevelForMoreBuild(EBuildingType.TradingPost, 0));
    }

    /// <summary>Asks the server for the way to a member's city, and opens the window in which the player chooses the goods.</summary>
    public void CS_ASSIST_POPUP(long characterId, string nickname)
    {
        if (GetRefusal() is not null)
            UIToastManager.Instance.ShowToast("ServerError_FailedAssistNotExistTradingPost");
        else
            OpenPopup(characterId, nickname).Forget();
    }

    /// <summary>
    /// Sends a carriage with these amounts, which are before tax. Returns true when the window can close: the carriage has left, or its
    /// target no longer exists.
    /// </summary>
    public async Task<bool> CS_ASSIST_REQUEST(long characterId, List<CurrencyData> goods)
    {
        if (_isSending)
            return false;
        var index = GetFreeIndex();
        if (FindRefusal(goods, index) is { } toast)
        {
            UIToastManager.Instance.ShowToast(toast);
            return false;
        }
        var request = new CS_ASSIST_REQUEST
        {
            index = index!.Value,
            targetId = characterId,
            data = goods,
        };
        _reserved.Add(request.index);
        _isSending = true;
        var reply = await NetworkManager.Instance.Send<SC_ASSIST_RESPONSE>(request);
        _isSending = false;
        if (reply?.result != EResultCS.Success)
            _reserved.Remove(request.index);
        return reply?.result is EResultCS.Success or EResultCS.FailedAssistNotExistTarget;
    }

    private static string? FindRefusal(List<CurrencyData> goods, int? freeIndex)
    {
        if (goods.Count == 0)
            return "ServerError_FailedAssistNoResource";
        if (!CanOrganizeAssistCarriage())
            return "ServerError_FailedAssistNotEnoughCommanderLine";
        return freeIndex is null ? "FailedAssistNoCarriage" : null;
    }

    private static async Task OpenPopup(long characterId, string nickname)
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIAssistPopup",
            () => NetworkManager.Instance.Send<SC_ASSIST_POPUP>(new CS_ASSIST_POPUP { memberCharacterId = characterId })
        );
        // The window also opens when there is no way to the member's city, and then says why nothing can be sent.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedAssistNoPass))
            return;
        UIManager.Instance.CloseLayerPopup();
        _ = UIManager.Instance.OpenPopupAsync<UIAssistPopup>(
            "UIAssistPopup",
            popup => popup.UpdateServerData(characterId, nickname, reply)
        );
    }
}
