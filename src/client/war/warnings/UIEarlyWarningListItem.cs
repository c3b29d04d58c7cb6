using DataCenter;

namespace Verdanth;

/// <summary>
/// A warning in the list: which troop is coming, its target and its arrival. The player can go to the target, and mute the warning.
/// </summary>
public sealed class UIEarlyWarningListItem : UIWidget
{
    [Required]
    private Picture _imgWarningIcon;

    [Required]
    private SceneObject _imgFxOn,
        _imgFxOff;

    [Required]
    private Label _txtzUserName,
        _txtzErrand,
        _txtzOutlook;

    [Required]
    private UIORVEKText _txtzTime;

    [Required]
    private UITroopCard _troop;

    [Required]
    private UIORVEKButton _btnLocation,
        _btnFxOnOff,
        _btnTroopDetailOnOff;

    private Map<EWarningOutlook, Color> _outlookColors = [];

    private readonly Lifetime _bound = new();

    /// <summary>
    /// Shows a warning. `unfolded` has the warnings whose soldiers are shown. It belongs to the window, since rows are used again for other
    /// warnings. `guests` are the allies' troops in the player's city. `onJump` is called before the camera moves to the target.
    /// </summary>
    public void SetData(EarlyWarningData warning, HashSet<EarlyWarningData> unfolded, IReadOnlyList<StationTroopData> guests, Action onJump)
    {
        _bound.Clear();
        warning.OnDetailsChanged.Listen(_bound, () => SetData(warning, unfolded, guests, onJump));
        var party = warning.ActionOwnerData;
        _imgWarningIcon.Sprite = EarlyWarningResource.Instance.GetCategoryIcon(warning.Category);
        _txtzUserName.Text = GetPartyName(warning);
        _btnLocation.Text = warning.TargetOwnerData.GetName();
        _txtzTime.Owner.Active = warning.ArrivalTime is not null;
        if (warning.ArrivalTime is { } arrival)
            _txtzTime.SetTime(arrival);

        var outlook = WarningOutlook.Of(warning, guests);
        _txtzOutlook.Text = outlook is { } known ? StringTable.GetUIString($"EarlyWarning_Outlook_{known}") ?? "" : "";
        _txtzOutlook.Color = outlook is { } look ? _outlookColors.Get(look, _txtzOutlook.Color) : _txtzOutlook.Color;

        var troop = party.FieldObjectType == EFieldObjectType.Scout ? null : party.DetailData;
        _troop.Owner.Active = troop is not null;
        _txtzErrand.Text = troop is null ? StringTable.GetUIString($"EarlyWarning_Errand_{warning.Category}") ?? "" : "";
        _btnTroopDetailOnOff.Enabled = troop is not null;
        if (troop is not null)
        {
            _troop.SetData(troop.Commanders, troop.SoldierDatas);
            _btnTroopDetailOnOff.OnClick.Listen(_bound, ToggleFold);
        }
        Unfold(unfolded.Contains(warning));

        ShowEffectState();
        warning.OnEffectEnabledChanged.Listen(_bound, ShowEffectState);
        _btnFxOnOff.OnClick.Listen(_bound, () => warning.SetEffectEnable(!warning.EffectEnabled));
        _btnLocation.OnClick.Listen(_bound, () => GoTo(warning.TargetOwnerData, onJump));

        void ShowEffectState()
        {
            _imgFxOn.Active = warning.EffectEnabled;
            _imgFxOff.Active = !warning.EffectEnabled;
        }

        void ToggleFold()
        {
            if (!unfolded.Remove(warning))
                unfolded.Add(warning);
            Unfold(unfolded.Contains(warning));
        }
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
    }

    private void Unfold(bool isOpen)
    {
        _troop.Unfold(isOpen);
        ChangeSizeEvent?.Invoke(_troop.UnfoldedHeight);
    }

    // Moves the camera to the target. A player who visits another world returns home for that; in an adventure nothing happens.
    private static void GoTo(EarlyWarningReport.TargetOwner target, Action onJump)
    {
        var worlds = SocialServerManager.Instance;
        if (target.CameraFocusable is { } place)
        {
            onJump();
            CameraSettingResource.Instance.TryCameraAction(place).Forget();
        }
        else if (worlds.SocialState == SocialServerManager.ESocialState.Visit)
            worlds.ReturnWorld(target.Id);
    }

    private static string GetPartyName(EarlyWarningData warning)
    {
        var initial = Markup.Literal(warning.ActionOwnerData.AllianceInitial);
        var name = Markup.Literal(warning.ActionOwnerData.Name);
        if (initial.Length == 0)
            return name;
        return warning.Category switch
        {
            EEarlyWarningCategory.Support => StringUtil.FormatUI("EarlyWarning_Alliance", initial, name),
            EEarlyWarningCategory.Attack => StringUtil.FormatUI("EarlyWarning_Attack", initial, name),
            EEarlyWarningCategory.RallyAttack => StringUtil.FormatUI("EarlyWarning_Rally", initial, name),
            _ => StringUtil.FormatUI("EarlyWarning_Scout", initial, name),
        };
    }
}
