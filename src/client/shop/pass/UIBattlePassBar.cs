namespace Verdanth;

/// <summary>The pass's level and experience. Gained points fly to it, and then it counts up to them, a point each frame.</summary>
public sealed class UIBattlePassBar : UIWidget
{
    [Required]
    private Picture _pointIcon;
    private Slider? _sliderPoint;
    private Label? _sliderValueText,
        _battlePassLevel;

    // The experience that the bar shows now, counted as `GetTotalExp` does.
    private long _shownExp;

    // The experience up to which the bar counts.
    private long _targetExp;

    // True while the bar counts up to points that have arrived.
    private bool _isCounting;

    private static BattlePassManager Pass => BattlePassManager.Instance;

    /// <summary>Shows the player's present experience without counting up to it.</summary>
    public void UpdateBattlePassUserInfo()
    {
        _targetExp = Pass.GetTotalExp();
        ShowExp(_targetExp);
    }

    /// <summary>
    /// Lets points fly to the bar, which then counts up to the present total. After that it shows the total anew, which may have changed
    /// meanwhile.
    /// </summary>
    public void ExcutePointEffect(SceneObject from, long amount)
    {
        var total = Pass.GetTotalExp();
        TrailEffectManager
            .Instance.AsyncTrailOnContentRewardAcquire(
                icon => icon.SetData(_pointIcon.Sprite, null, amount).Apply(),
                from,
                _pointIcon.Owner,
                () => (_targetExp, _isCounting) = (Math.Max(_targetExp, total), true)
            )
            .Forget();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateBattlePassUserInfo();
    }

    protected override void OnFrame()
    {
        if (!_isCounting)
            return;
        if (_shownExp >= _targetExp)
        {
            _isCounting = false;
            UpdateBattlePassUserInfo();
            return;
        }
        ShowExp(_shownExp + 1);
        if (Pass.LevelUpExp > 0 && _shownExp % Pass.LevelUpExp == 0)
            SoundEventContainer.Play("ui_level_up");
    }

    private void ShowExp(long total)
    {
        _shownExp = total;
        var perLevel = Math.Max(1, Pass.LevelUpExp);
        var level = total / perLevel;
        var within = level >= Pass.MaxPassLevel ? perLevel : total % perLevel;
        _battlePassLevel.SetTextSafe($"{level}");
        _sliderValueText.SetTextSafe(StringUtil.FormatUI("Shop_Gauge", within, perLevel));
        _sliderPoint?.SetQuietly((double)within / perLevel);
    }
}
