namespace Verdanth;

/// <summary>The raid boss's portrait and health, at the top of the screen.</summary>
public sealed class UITroopRaidBossHP : UIIndicatorBase
{
    [Required]
    private UIFieldObjectThumbnail _portrait;

    [Required]
    private Label _txtmName,
        _txtmHp;

    [Required]
    private Slider _sliderHp;

    /// <summary>The boss whose health is shown; null while the bar is hidden.</summary>
    public FieldObjectRaidBoss? RaidBoss { get; private set; }

    public void Initialize(FieldObjectRaidBoss boss)
    {
        RaidBoss = boss;
        _portrait.SetData(boss);
        _txtmName.Text = boss.GetName();
        boss.OnBattleChanged.Listen(Shown, UpdateProperty);
        UpdateProperty(boss);
    }

    protected override void OnDeactivated() => RaidBoss = null;

    private void UpdateProperty(FieldObjectCommon boss)
    {
        _sliderHp.Value = boss.GetHpRatio();
        _txtmHp.Text = $"{boss.CurSoldierAmount.ToThousandSeperated()} / {boss.MaxSoldierAmount.ToThousandSeperated()}";
    }
}
