using System.Text;
using DataCenter;

namespace Verdanth;

/// <summary>Tells the player what was won: in a window, in a toast with icons, or in one line.</summary>
public sealed class UIRewardSystem : AssetSingleton<UIRewardSystem>
{
    [RowOf("UIPopup")]
    public string PopupId = "";

    [RowOf("UIToast")]
    public string ToastId = "";

    [RowOf("UIToast")]
    public string MessageToastId = "";

    /// <summary>The text for one reward. "{name}" and "{amount}" are replaced.</summary>
    public string MessageToastFormat = "{name} +{amount}";

    /// <summary>
    /// Opens a popup with the rewards, under its usual title or under `title`. With `box`, the box that they came in springs open first.
    /// </summary>
    public Task<UIRewardPopup?> ShowPopup(IReadOnlyList<StuffData> rewards, Sprite? box = null, string title = "") =>
        UIManager.Instance.OpenPopupAsync<UIRewardPopup>(
            PopupId,
            popup =>
            {
                popup.SetData(rewards, trailEffect: true, sort: true);
                popup.Box = box;
                popup.OverrideTitle = title;
            }
        );

    /// <summary>Opens the popup for what came out of a chest. `closedAction` runs when the popup has closed.</summary>
    public void ShowPubRewardPopup(IEnumerable<UIStuffIcon.DataParam> rewards, Action? closedAction = null) =>
        ShowPubRewards([.. rewards], closedAction).Forget();

    /// <summary>Shows the rewards in a toast, under its usual title or under the text that `titleId` names.</summary>
    /// <param name="heldCounters">Keeps the counters of the rewards from counting; disposed when the icons fly to them.</param>
    public void ShowToast(IEnumerable<StuffData> rewards, [RowOf("StringUI")] string titleId = "", IDisposable? heldCounters = null) =>
        ShowToast(
            [.. rewards.Select(StuffUtil.ToParam)],
            isShining: false,
            titleId.Length > 0 ? StringTable.GetUIString(titleId) : StringTable.GetUIToastTextString(ToastId),
            heldCounters
        );

    /// <summary>Shows the rewards in a toast. Rare ones shine.</summary>
    public void ShowToast(IEnumerable<UIStuffIcon.DataParam> rewards) =>
        ShowToast([.. rewards], isShining: true, StringTable.GetUIToastTextString(ToastId));

    /// <summary>Shows the rewards in a toast. Its title is the text of the toast `toastId`.</summary>
    public void ShowToastInWordsOf([RowOf("UIToast")] string toastId, IEnumerable<UIStuffIcon.DataParam> rewards) =>
        ShowToast([.. rewards], isShining: true, StringTable.GetUIToastTextString(toastId));

    public void ShowMessageToast(IEnumerable<StuffData> rewards) => ShowMessageToast(rewards.Select(StuffUtil.ToParam));

    public void ShowMessageToast(IEnumerable<UIStuffIcon.DataParam> rewards)
    {
        var line = new StringBuilder();
        foreach (var reward in rewards)
            line.Append(line.Length > 0 ? " " : "")
                .Append(
                    MessageToastFormat
                        .Replace("{name}", StuffUtil.GetName(reward.Type, reward.Id))
                        .Replace("{amount}", reward.Amount.ToThousandSeperated())
                );
        UIToastManager.Instance.ShowToast(MessageToastId, line.ToString());
    }

    private static async Task ShowPubRewards(UIStuffIcon.DataParam[] rewards, Action? closedAction)
    {
        var hasDouble = UIPubRewardPopup.HasDouble(rewards, CommanderManager.Instance.IsExistCommander);
        await UIManager.UntilClosed(
            UIManager.Instance.OpenPopupAsync<UIPubRewardPopup>(
                "UIPubRewardPopup",
                popup => popup.SetData(rewards, trailEffect: false, hasDouble)
            )
        );
        if (!GameStarter.GameWillExit)
            closedAction?.Invoke();
    }

    private void ShowToast(UIStuffIcon.DataParam[] rewards, bool isShining, string? title, IDisposable? heldCounters = null) =>
        UIToastManager.Instance.ShowToast<UIRewardToast>(
            ToastId,
            toast =>
            {
                toast.SetData(title, rewards, isShining);
                if (heldCounters is not null)
                    toast.Hold(heldCounters);
            }
        );
}
