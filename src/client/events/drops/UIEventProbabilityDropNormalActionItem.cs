/*
 * Fills one row from the action's table row, the event's entry for it and the server's record,
 * which may be null. `SetData` redraws the row and stores the jump in `_go`. The click handler is
 * bound once in `CheckBindings` and runs whatever was stored last, so a row can be given another
 * action.
 */
using DataCenter;
using ActionRow = DataCenter.ProbabilityDropAction.DataNode;
using EntryRow = DataCenter.EventProbabilityDrop.ActionDataNode;

namespace Verdanth;

/// <summary>A row for one kind of deed: the item that it may drop, how many have dropped, and the limit.</summary>
public sealed class UIEventProbabilityDropNormalActionItem : UIWidget
{
    private Label? _titleText;
    private Label? _descText;
    private Label? _capCountText;
    private Picture? _iconImage;
    private UIStuffIcon? _drop;
    private UIORVEKButton? _shortCutButton;

    private Action? _go;

    public void SetData(ProbabilityDropActionData? record, ActionRow action, EntryRow entry, Action go)
    {
        _go = go;
        // The first reward of the first drop stands for the whole action. If either list is empty,
        // the id is null, the description stays blank and the icon is hidden.
        var itemId = action.DropDataList.FirstOrDefault()?.DropRewardList.FirstOrDefault()?.DropItemId;
        _titleText.SetTextSafe(StringTable.GetEvent_Prob_ActionNameString(action.Id));
        _descText.SetTextSafe(
            itemId is null
                ? ""
                : StringUtil.SafeFormat(StringTable.GetEvent_Prob_ActionExplainString(action.Id), StringTable.GetItemNameString(itemId))
        );
        _iconImage.SetSpriteSafe(StuffUtil.FindIcon(action.GroupImagePath));
        _drop.SetActiveSafe(itemId is not null);
        if (itemId is not null)
            _drop.OrNull()?.SetData(EStuffType.Item, itemId, 1, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        // Adds up the record's details, so amounts of 3 and 4 show as 7; no record counts as 0.
        _capCountText.SetTextSafe(CapLine(record?.detailActionData.Sum(static one => one.acheiveAmount) ?? 0, entry));
        _shortCutButton.SetActiveSafe(!string.IsNullOrWhiteSpace(action.ShortcutCommand));
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _shortCutButton?.OnClick.Listen(Life, () => _go?.Invoke());
    }

    /// <summary>
    /// Returns an empty text for an entry without a limit.
    /// </summary>
    private static string CapLine(long dropped, EntryRow entry)
    {
        if (entry.CapExposeCount is not { } cap)
            return "";
        return entry.CapReset == ECapResetType.Daily
            ? StringUtil.FormatUI("Event_CapCount_Daily", dropped.ToThousandSeperated(), cap)
            : StringUtil.FormatUI("Event_CapCount_None", dropped.ToThousandSeperated(), cap);
    }
}
