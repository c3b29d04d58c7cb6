/*
 * Fills one card from a `UIChronicleStageData` and claims its reward. `SetData` draws the whole
 * card and hands the stage on to the progress, unlock and reward parts. `CheckBindings` ties the
 * buttons to handlers that look up `Data` at the moment of a click, so they act on the stage shown
 * by then. `ClaimStageReward` asks the server, marks the stage as rewarded and calls `SetData`
 * again if the card still shows that stage.
 */
using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The card of one stage of the chronicle: its story, how far it is, what it opens and what it pays.</summary>
public sealed class UIChronicleStage : UIWidget
{
    // With more rewards than this, all are shown smaller.
    private const float MostFullSizeRewards = 4;

    private readonly AssetSlot<Sprite> _sprite = new();
    /// <summary>
    /// Holds the click subscriptions of the icons shown now; it is emptied at each redraw and
    /// disposed with the card.
    /// </summary>
    private readonly Lifetime _shown = new();

    [Required]
    private UIChronicleStageProgress _progress;

    [Required]
    private UIChronicleContentsUnlock _unlock;

    [Required]
    private UIBaseItemList _rewards;
    private Picture? _picture,
        _sky;

    // Backgrounds that the stages use in turn.
    private List<Sprite> _skies = [];
    private Label? _number;
    private Label? _title;
    private Label? _desc;
    private Label? _progressText;
    private Label? _allianceProgress;
    private Label? _rewardInfo;
    private SceneObject? _templeLevelNotice;
    private SceneObject? _running;
    private AlphaGroup? _dimmed;
    private SceneObject? _claimed;
    private SceneObject? _unreached;
    private UIORVEKButton? _btnClaim;
    private UIORVEKButton? _btnRankingReward;
    private UIORVEKButton? _btnAlliance;

    /// <summary>
    /// Null until the first `SetData`, which is why the click handlers allow for null.
    /// </summary>
    public UIChronicleStageData? Data { get; private set; }

    /// <summary>
    /// Sets each part for both cases, shown and hidden, because the card may still show the
    /// previous stage or the state before a claim.
    /// </summary>
    public void SetData(UIChronicleStageData stage)
    {
        Data = stage;
        var row = stage.Row;
        var isOpen = stage.StageState != EChronicleStageState.None;
        _picture.SetSpriteSafe(_sprite.Get(row.ImageResourcePath, Life));
        // The remainder lets the backgrounds repeat: with three of them, stage 3 takes index 0 and
        // stage 4 index 1. An empty list would mean a division by zero.
        if (_skies.Count > 0)
            _sky.SetSpriteSafe(_skies[stage.StageNumber % _skies.Count]);
        _number.SetTextSafe($"{stage.StageNumber}");
        _title.SetTextSafe(StringTable.GetChronicleNameString(row.Id));
        _desc.SetTextSafe(StringTable.GetChronicleDescString(row.Id));
        _rewardInfo.SetTextSafe(StringTable.GetChronicleRewardInfoString(row.Id));
        _progressText.SetTextSafe(stage.IsViewing && stage.IsOver ? "" : stage.GetProgressString());
        _allianceProgress.SetTextSafe(isOpen ? stage.GetAllianceString() : "");
        _templeLevelNotice.SetActiveSafe(stage.ReceiveableTempLv);
        _running.SetActiveSafe(stage.StageState == EChronicleStageState.Progress);
        if (_dimmed.IsAlive())
            _dimmed.Alpha = isOpen ? 1 : 0.9f;
        _progress.SetData(stage);
        _unlock.SetData(row, isOpen);
        // At most one of claim button, claimed mark and unreached mark is on, since their
        // conditions exclude each other. None is on for a stage that ended with success but is
        // only viewed.
        _btnClaim.SetActiveSafe(stage.IsClaimable);
        _claimed.SetActiveSafe(stage.StageState == EChronicleStageState.Rewarded);
        _unreached.SetActiveSafe(stage.IsFailed);
        _btnRankingReward.SetActiveSafe(stage.HasRanking);
        _btnAlliance.SetActiveSafe(row.ShowAllianceList == true && stage.IsOver);
        ShowRewards([.. stage.Rewards], stage.IsClaimable, isOpen);
    }

    private void ShowRewards(IReadOnlyList<UIStuffIcon.DataParam> rewards, bool isClaimable, bool isOpen)
    {
        // Has to come before the icons are filled. An icon that is used again would otherwise keep
        // its older handler, and one tap would claim several times.
        _shown.Clear();
        // Five rewards give a scale of 0.8 and eight give 0.5, while up to four stay at 1. The
        // inner `Max` avoids a division by zero when there are no rewards.
        _rewards.Owner.LocalScale = Vector3.One * Math.Min(1, MostFullSizeRewards / Math.Max(1, rewards.Count));
        _rewards.AddOrUpdateItems<UIStuffIcon>(
            rewards.Count,
            (index, icon) =>
            {
                // A tap on an icon claims the reward while that is possible, so the icon then has no tooltip.
                icon.SetData(isClaimable ? rewards[index] with { ContextParams = default } : rewards[index]);
                icon.ButtonState = isOpen ? EUIButtonState.Normal : EUIButtonState.Dimmed;
                icon.Apply();
                // Subscribes even when nothing can be claimed; `ClaimStageReward` decides at the
                // tap whether a request goes out.
                icon.ClickedEvent.Subscribe(_shown, _ => ClaimStageReward().Forget());
            }
        );
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnClaim?.OnClick.Listen(Life, () => ClaimStageReward().Forget());
        Life.OnEnd(_shown.Dispose);
        _btnRankingReward?.OnClick.Listen(
            Life,
            () =>
                UIManager.Instance.OpenPopupAsync<UIRankingRewardPopup>(
                    "UIRankingRewardPopup",
                    popup => popup.SetData(Data?.RankindRewardId)
                )
        );
        _btnAlliance?.OnClick.Listen(
            Life,
            () =>
                UIManager.Instance.OpenPopupAsync<UIChronicleAllianceRankingPopup>(
                    "UIChronicleAlliancePopup",
                    popup => popup.SetData(Data?.RankingInfoList ?? [])
                )
        );
    }

    private async Task ClaimStageReward()
    {
        // Only explains the refusal. The next check then ends the method, because `IsClaimable` is
        // false while viewing.
        if (Data is { IsViewing: true })
            UIToastManager.Instance.ShowToast("Failed_VeiwingChronicleNotRewardClaim");
        // Keeps the stage in a local variable, since `Data` may be another one once the reply is
        // here.
        if (Data is not { IsClaimable: true } stage)
            return;
        var request = new CS_CHRONICLE_RECEIVE_REWARD { receiveStageNumber = stage.StageNumber };
        var reply = await NetworkManager.Instance.Send<SC_CHRONICLE_RECEIVE_REWARD>(request);
        // `FailedChronicleReceiveRewardAlreadyReceived` means that the reward was paid before, but the server's reply never arrived.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedChronicleReceiveRewardAlreadyReceived))
            return;
        // Changes the stage data rather than the card, so the claim is remembered even if the card
        // has moved on or is gone.
        stage.ClaimStageReward();
        ChronicleManager.Instance.Reddot.Remove(stage.StageNumber);
        var isPaid = reply.result == EResultCS.Success;
        if (isPaid)
            UIRewardSystem.Instance.ShowMessageToast(reply.receivedStuffs);
        // The card may have been scrolled to another stage meanwhile.
        if (IsDead || Data != stage)
            return;
        // A reward that was paid earlier gets neither toast nor effect, but the card is still
        // redrawn as claimed.
        if (isPaid)
            foreach (var icon in _rewards.GetItems<UIStuffIcon>().Where(static icon => icon.IsActive))
                icon.PlayTrailEffect();
        // `IsClaimable` is false by now, so this hides the claim button, shows the claimed mark
        // and gives the icons their tooltips back.
        SetData(stage);
    }
}
