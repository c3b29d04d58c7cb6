/*
 * Lets the player preview a portrait and ask the server to make it their own. A tap on a cell goes
 * through `OnClicked` to `Select`, which changes only this window; `RequestChange` sends the
 * choice when the use button is pressed. The context manager's index changes only after the server
 * reports success.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Window in which the player chooses a portrait.</summary>
public sealed class UIProfileListPopup : UIPopupBase
{
    [Required]
    private UIGridListView _gridListView;

    [Required]
    private UIUserThumbnailWidget _thumbnailWidget;

    [Required]
    private UIORVEKButton _useBtn;
    private Label? _description;
    private int _selectProfileImageIndex;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Rows with an `Order` of 0 are left out of the list.
        var rows = DataContext.Tables.ProfileImage.DataList.Where(static row => row.Order != 0).OrderBy(static row => row.Order).ToList();
        _thumbnailWidget.Interactable = false;
        // An index of 0 becomes 1 here. This must precede `Show`, because the cells compare their
        // row with the selected index.
        Select(Math.Max(1, Me.ProfileImageIndex));
        _gridListView.Show<UIProfileListItem, DataCenter.ProfileImage.DataNode>(
            rows,
            (cell, row) => cell.SetData(row.Index, row.Index == _selectProfileImageIndex, row.Index == Me.ProfileImageIndex, OnClicked)
        );
        _useBtn.OnClick.Listen(_disposables, () => RequestChange(_selectProfileImageIndex).Forget());
    }

    private void OnClicked(int index)
    {
        Select(index);
        // Fills the cells again, so that the selection mark moves from the old portrait to the new
        // one.
        _gridListView.Refill();
    }

    private void Select(int index)
    {
        _selectProfileImageIndex = index;
        _thumbnailWidget.UpdateProfileImage(index);
        _description.SetTextSafe(StringTable.GetProfileDescString(DataContext.Tables.ProfileImage.GetDataNode(index)?.Id ?? ""));
        _useBtn.State = index == Me.ProfileImageIndex ? EUIButtonState.Disable : EUIButtonState.Normal;
    }

    private async Task RequestChange(int index)
    {
        if (index == Me.ProfileImageIndex)
            return;
        // With a remaining time of 1 or more, the player gets a message and nothing is sent.
        if (Me.ProfileImageChangeRemainTime >= 1)
        {
            UIToastManager.Instance.ShowToastFormat("FailedProfileChangedCoolTime", Me.ProfileImageChangeRemainTime);
            return;
        }
        var reply = await NetworkManager.Instance.Send<SC_CHANGE_PROFILE_IMAGE>(new CS_CHANGE_PROFILE_IMAGE { imageIndex = (byte)index });
        if (reply?.result != EResultCS.Success)
            return;
        Me.SetProfileImageIndex(index);
        // The window may have been closed while the reply was awaited, hence `OrNull`.
        this.OrNull()?.Close();
        UIToastManager.Instance.ShowToast("ProfileChange");
    }
}
