/*
 * Turns the level rows of one kind of object into the range of a slider, and the slider's value
 * back into the row to search for. `SetData` fills everything, and runs again by itself when the
 * chronicle or the player's monster limit changes. Dragging and the plus and minus buttons all go
 * through the slider, whose change signal stores the level in `LatestFieldSearchInfo` and redraws
 * the texts. A repeated `SetData` therefore finds the player's choice again.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The part of the search panel in which the player chooses the level and starts the search.</summary>
public sealed class UIFieldSearchItem : UIWidget
{
    [Required]
    private Slider _slider;

    [Required]
    private Label _txtmFieldSearchDesc,
        _txtmLevel,
        _txtmNpcUnlockSearchDesc;

    [Required]
    private UIORVEKButton _btnIncreaseLv,
        _btnDecreaseLv,
        _btnRequestSearch,
        _btnLock;

    // Colours of the text that tells the highest level the player may attack: one while the chosen level is allowed, and one while it is
    // too high.
    private Color _allowedColor,
        _refusedColor;

    private EFieldSearchType _searchType;
    /// <summary>
    /// The highest monster level the player may attack; 0 for other kinds, which leaves the limit
    /// text empty. It doesn't bound the slider.
    /// </summary>
    private int _limit;
    private List<DataCenter.FieldObjectSearch.DataNode> _fieldObjectSearchTargetList = [];

    // True while the slider is being set up. Changes of its value are then not the player's choice, and not stored.
    private bool _isFilling;

    private static LatestFieldSearchInfo Latest => FieldObjectManager.Instance.LatestFieldSearchInfo;
    private int Level => (int)_slider.Value;

    public void SetData(EFieldSearchType searchType)
    {
        ListenToInput();
        _searchType = searchType;
        _fieldObjectSearchTargetList = FieldSearchRows.GetLevels(searchType);
        var lowest = _fieldObjectSearchTargetList.FirstOrDefault()?.Level ?? 1;
        var highest = _fieldObjectSearchTargetList.LastOrDefault()?.Level ?? 1;
        _isFilling = true;
        _slider.Least = lowest;
        _slider.Most = highest;
        _limit = searchType == EFieldSearchType.Barbarian ? MyCharacterContextManager.Instance.GetNPCKillMax(ENPCType.Barbarian) : 0;
        // Only a monster search without a stored level starts at a level that suits the player's
        // troop.
        var first =
            _limit > 0 && !Latest.HasSearchLevel(searchType)
                ? FieldSearchRows.GetFittingMonsterLevel(_limit)
                : Latest.GetSearchLevel(searchType);
        // A stored level 30 in a range of 1 to 25 shows as 25. The 30 stays stored, since
        // `_isFilling` is still true, and returns once the range reaches it.
        _slider.Value = Math.Clamp(first, lowest, highest);
        _isFilling = false;

        _txtmFieldSearchDesc.Text = StringTable.GetFieldSearchDescString(FieldSearchRows.GetTab(searchType)?.StringDesc ?? "");
        // With a limit of 20, the first text appears if monsters spawn only up to 18, the second
        // if they spawn up to 25.
        if (FieldSearchRows.IsForLater(_limit))
            _txtmNpcUnlockSearchDesc.Text = StringUtil.FormatUI("NpcUnlockLater", _limit);
        else
            _txtmNpcUnlockSearchDesc.Text = _limit > 0 && _limit < highest ? StringUtil.FormatUI("NpcUnlockSearchDesc", _limit) : "";
        _btnRequestSearch.State = _fieldObjectSearchTargetList.Count > 0 ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        ShowLevel();
    }

    private void ListenToInput()
    {
        // `SetData` runs many times, so without this each click would be handled several times.
        _disposables.Clear();
        ChronicleManager.Instance.OnUpdateChronicle.Listen(_disposables, () => SetData(_searchType));
        MyCharacterContextManager.Instance.OnNPCKillMaxChanged.Listen(_disposables, () => SetData(_searchType));
        _slider.Changed.Listen(_disposables, _ => OnUpdateSliderValue());
        _btnIncreaseLv.OnClick.Listen(_disposables, () => _slider.Value = Level + 1);
        _btnDecreaseLv.OnClick.Listen(_disposables, () => _slider.Value = Level - 1);
        _btnLock.OnClick.Listen(_disposables, static () => UIToastManager.Instance.ShowToast("NPCLevelUpdateNotice"));
        _btnRequestSearch.OnClick.Listen(_disposables, OnRequestSearchClicked);
    }

    private void OnUpdateSliderValue()
    {
        if (_isFilling)
            return;
        Latest.SetFieldSearch(_searchType, Level);
        ShowLevel();
    }

    private void ShowLevel()
    {
        _txtmLevel.Text = StringUtil.FormatUI("LevelString", Level);
        _txtmNpcUnlockSearchDesc.Color = Level > _limit ? _refusedColor : _allowedColor;
        // If the table has monsters up to 30 but the slider ends at 25, the lock replaces the plus
        // button at 25.
        var isNextLocked =
            _searchType == EFieldSearchType.Barbarian && Level >= _slider.Most && Level < FieldSearchRows.HighestMonsterLevel;
        _btnLock.Owner.Active = isNextLocked;
        _btnIncreaseLv.Owner.Active = !isNextLocked;
    }

    private void OnRequestSearchClicked()
    {
        // No row matches when the list is empty or skips the chosen level.
        if (_fieldObjectSearchTargetList.Find(row => row.Level == Level) is { } row)
            FieldObjectManager.Instance.Search(row).Forget();
        else
            UIToastManager.Instance.ShowToast("FieldSearchNotYet");
    }
}
