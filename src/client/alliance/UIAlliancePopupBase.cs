namespace Verdanth;

/// <summary>Base of the alliance windows. Each closes when the alliance server is down.</summary>
public abstract class UIAlliancePopupBase : UIPopupBase
{
    protected static AllianceManager Alliance => AllianceManager.Instance;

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

    protected void OnClick(UIORVEKButton? button, Action action) => button?.OnClick.Listen(_disposables, action);

    protected void OnClick(UIORVEKButton? button, Func<Task> flow) => OnClick(button, () => flow().Forget());

    protected static EUIButtonState StateOf(bool isReady) => isReady ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    protected static void Toast([RowOf("UIToast")] string id, params object?[] values) =>
        UIToastManager.Instance.ShowToastFormat(id, values);

    /// <summary>
    /// Runs `paid` when the player can pay the price, and shows an error otherwise. Before gems are spent, the player is asked to confirm,
    /// unless the player has turned this question off.
    /// </summary>
    protected static void Spend(DataCenter.IStuff price, Func<Task> paid)
    {
        if (!StuffUtil.IsEnoughStuff(price))
            UIManager.Instance.ShowServerError(EResultCS.FailedInsufficientCurrency);
        else if (StuffUseNoticeUtil.CanNoticeGem(price.StuffType, price.StuffId))
            UIStuffUseNoticePopup.SpendGems(price.StuffAmount, () => paid().Forget());
        else
            paid().Forget();
    }

    protected static void ShowPrice(UICostButtonWidget button, DataCenter.IStuff price) =>
        button.SetCost(new(price, UIStuffIconContextParams.UseColorOnly));
}
