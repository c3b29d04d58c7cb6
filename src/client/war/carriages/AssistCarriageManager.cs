using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The carriages that bring goods to members of the player's alliance. Each row of their table is a slot for one.</summary>
public sealed class AssistCarriageManager : VanillaSingleton<AssistCarriageManager>
{
    // Slots that were asked for, and whose carriage is not on the map yet.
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

    /// <summary>The lowest index whose carriage is at home; null when all are out.</summary>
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

    /// <summary>A carriage needs a free place among the marches.</summary>
    public static bool CanOrganizeAssistCarriage() => TroopManager.Instance.HasFreePlace;

    /// <summary>Asks the server for the way to a member, and lets the player choose the goods.</summary>
    public void CS_ASSIST_POPUP(long characterId, string nickname)
    {
        if (ConstructionManager.Instance.FindBuilding(EBuildingType.TradingPost) is null)
            UIToastManager.Instance.ShowToast("ServerError_FailedAssistNotExistTradingPost");
        else
            OpenPopup(characterId, nickname).Forget();
    }

    /// <summary>Sends these amounts, before tax. True when nothing is left to choose: the carriage is off, or its goal is gone.</summary>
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
        // Where no road leads, the window opens too, and says why nothing can be sent.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedAssistNoPass))
            return;
        UIManager.Instance.CloseLayerPopup();
        _ = UIManager.Instance.OpenPopupAsync<UIAssistPopup>(
            "UIAssistPopup",
            popup => popup.UpdateServerData(characterId, nickname, reply)
        );
    }
}
