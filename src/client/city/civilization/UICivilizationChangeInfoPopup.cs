using DataCenter;
using OBase.Network;
using CivilizationRow = DataCenter.CivilizationBasic.DataNode;

namespace Verdanth;

/// <summary>Asks for a last confirmation before the city changes its civilization. After the change the game reconnects.</summary>
public sealed class UICivilizationChangeInfoPopup : UIPopupBase
{
    private readonly AssetSlot<Sprite> _town = new();

    [Required]
    private UIORVEKButton _confirmButton;

    [Required]
    private Picture _preview;
    private CivilizationRow? _target;

    // The item that pays for the change; the null id when gems pay.
    private ObjectIdType _useItemOId;
    private long _gems;
    private bool _isAwaited;

    public static void Open(CivilizationRow target, ObjectIdType item) => Open(target, item, 0);

    public static void Open(CivilizationRow target, long gems) => Open(target, ObjectIdType.Null, gems);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _preview.Sprite = _town.Get(_target?.VillageImgPath, Use);
        _confirmButton.OnClick.Listen(_disposables, OnConfirmClick);
    }

    private static void Open(CivilizationRow target, ObjectIdType item, long gems) =>
        UIManager.Instance.OpenPopupAsync<UICivilizationChangeInfoPopup>(
            "UICivilizationChangeInfoPopup",
            popup => (popup._target, popup._useItemOId, popup._gems) = (target, item, gems)
        );

    // The toast for a reason why the server would refuse the change; null for none. It is checked before any gems are spent.
    // `CivilizationFeature` in the realm has the same rules.
    [RowOf("UIToast")]
    private static string? Refusal
    {
        get
        {
            if (TroopManager.Instance.GetPlayerUserTroops().Any())
                return "ServerError_FailedCivilizationChangeTroopExist";
            if (TrainingManager.Instance.GetCurrentTraining() is not null)
                return "ServerError_FailedCivilizationChangeSoldierTraining";
            return SoldierCureManager.Instance is { IsRunning: true, IsDone: false }
                ? "ServerError_FailedCivilizationChangeSoldierCure"
                : null;
        }
    }

    private void OnConfirmClick()
    {
        if (_target is null || _isAwaited)
            return;
        if (Refusal is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        if (_useItemOId != ObjectIdType.Null)
            Change(new CS_CIVILIZATION_CHANGE_ITEM_USE { itemOId = _useItemOId, civilType = _target.Id }).Forget();
        else
            GemButton.Spend(_gems, () => Change(new CS_CIVILIZATION_CHANGE_BY_INSTANT { civilType = _target.Id }).Forget());
    }

    private async Task Change(INetworkSerializable request)
    {
        _isAwaited = true;
        var reply = await NetworkManager.Instance.Send<SC_CIVILIZATION_CHANGE>(request);
        _isAwaited = false;
        if (reply is { result: EResultCS.Success })
        {
            await GameStarter.FlushGameState(FlushGameStateParam.Reconnect());
            return;
        }
        _ = UISceneManager.Instance.OpenScene("DefaultScene");
        Close();
    }
}
