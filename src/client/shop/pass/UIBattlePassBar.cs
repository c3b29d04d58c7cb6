using Engine;

namespace Verdanth;

/// <summary>The pass's level and experience. Gained points fly to it, and then it counts up to them, a point each frame.</summary>
public sealed class UIBattlePassBar : UIWidget
{
    [Required]
    private Picture _pointIcon = null!;
    private Slider? _sliderPoint;
    private Label? _sliderValueText,
        _battlePassLevel;

    // Both as `GetTotalExp` counts.
    private long _shownExp,
        _targetExp;

    private static BattlePassManager Pass => BattlePassManager.Instance;

    /// <summary>Shows the player's record at once.</summary>
    public void UpdateBattlePassUserInfo()
    {
        _targetExp = Pass.GetTotalExp();
        ShowExp(_targetExp);
    }

    /// <summary>For points that the record holds already.</summary>
    public void ExcutePointEffect(SceneObject from, long amount)
    {
        var total = Pass.GetTotalExp();
        TrailEffectManager
            .Instance.AsyncTrailOnContentRewardAcquire(
                icon => icon.SetData(_pointIcon.Sprite, null, amount).Apply(),
                from,
                _pointIcon.Owner,
                () => _targetExp = Math.Max(_targetExp, total)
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
        if (_shownExp >= _targetExp)
            return;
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
