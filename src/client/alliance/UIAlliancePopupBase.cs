using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A window about alliances. It closes when the server that keeps them is down.</summary>
public abstract class UIAlliancePopupBase : UIPopupBase
{
    protected static AllianceManager Alliance => AllianceManager.Instance;

    /// <summary>False after a wait in which the window was closed.</summary>
    protected bool IsStillOpen => !IsDead && !IsClosingOrClosed;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        NetworkManager.Instance.OnNetworkErrorEvent.Subscribe(
            _disposables,
            result =>
            {
                if (result == EResultCS.FailedAllianceServerNotAlive)
                    Close();
            }
        );
    }

    protected void OnClick(UIORVEKButton? button, Action action) => button.OnClickAddListenerSafe(action).EndWith(_disposables);

    protected void OnClick(UIORVEKButton? button, Func<Task> flow) => OnClick(button, () => flow().Forget());

    protected static EUIButtonState StateOf(bool isReady) => isReady ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    protected static void Toast([RowOf("UIToast")] string id, params object?[] values) =>
        UIToastManager.Instance.ShowToastFormat(id, values);

    /// <summary>Runs the action once the player has agreed to a price; tells the player instead when it cannot be paid.</summary>
    protected static void Spend(DataCenter.IStuff price, Func<Task> paid)
    {
        if (!StuffUtil.IsEnoughStuff(price.StuffType, price.StuffId, price.StuffAmount))
            UIManager.Instance.ShowServerError(EResultCS.FailedInsufficientCurrency);
        else if (StuffUseNoticeUtil.CanNoticeGem(price.StuffType, price.StuffId))
            UIStuffUseNoticePopup.SpendGems(price.StuffAmount, () => paid().Forget());
        else
            paid().Forget();
    }

    protected static void ShowPrice(UICostButtonWidget button, DataCenter.IStuff price) =>
        button.SetCost(new(price.StuffType, price.StuffId, price.StuffAmount, UIStuffIconContextParams.UseColorOnly));
}
