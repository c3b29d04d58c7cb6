/*
 * Fills the corner once in `HandleInitialize` and then keeps it current through listeners tied to
 * `_disposables`. Combat power takes two ways: `ShowPower` writes a number at once, while
 * `CountPower` runs from the number on screen to the new one and writes each step through
 * `ShowPower`. Spent action points go through `QueueSpent`, which gives each its own start time,
 * and then to `ShowSpent`, which adds the floating number.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The player's own corner of the main screen: face, name, combat power and action points.</summary>
public sealed class UIHUDProfile : UIWidget
{
    private readonly CountingNumber _counting = new(seconds: 0.4);
    private readonly AssetSlot<Sprite> _face = new();
    /// <summary>
    /// The number now in the label, also in the middle of a count, so a new count goes on from
    /// there without a jump.
    /// </summary>
    private long _shownPower;
    private Picture? _profileImage;
    private Label? _txtmName,
        _txtmGodPower;
    /// <summary>
    /// In seconds of `GameClock.RealTime`: the earliest moment at which the next floating number
    /// may appear.
    /// </summary>
    private double _nextFloaterAt;
    private UIORVEKButton? _btnOpenProfile;
    private UIORVEKButton? _btnInfomation;
    private UICurrency? _actionPoint;

    // Holds the numbers of spent action points, which float away.
    private UIBaseItemList? _baseItemList;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _actionPoint.OrNull()?.SetResource(Me.GetResourceData(EPointType.ActionPoint), checkMaxChargeCount: true);
        Me.OnUpdateProfileImage.Listen(_disposables, ShowFace);
        ShowFace(Me.ProfileImageIndex);
        Me.OnMyCharacterDataChanged.Listen(_disposables, ShowName);
        if (Me.MyCharacterContextData is { } character)
            ShowName(character);
        ShowPower(GovernorManager.Instance.CharacterInfo.GodPower);
        // The first value is skipped because the power has just been shown; only later changes
        // count up.
        GovernorManager.Instance.CharacterInfo.GodPowerReactive.Skip(1).Subscribe(_disposables, CountPower);
        GovernorManager.Instance.SpentAciontPointObservable.Subscribe(_disposables, QueueSpent);
        _btnOpenProfile?.OnClick.Listen(_disposables, static () => ScreenShortcuts.OpenProfilePopup(Me.CharacterId).Forget());
        _btnInfomation?.OnClick.Listen(_disposables, static () => OpenStatistics().Forget());
    }

    private static async Task OpenStatistics()
    {
        if (await ProfileUtil.Request(Me.CharacterId) is { } profile)
            UIMoreInfoPopup.Open(profile);
    }

    // Shows spent action points one after another, since their numbers would cover each other.
    private void QueueSpent(long amount)
    {
        // With a delay of 300 ms, three amounts spent at second 10 start at 10, 10.3 and 10.6.
        // After a pause the stored time has passed, and the number starts at once.
        var start = Math.Max(GameClock.RealTime, _nextFloaterAt);
        // Reserved before the wait begins, so that a call during the wait queues behind this one.
        // The table holds milliseconds.
        _nextFloaterAt = start + EGeneralSetting.UseActionPointFloaterDelayTime.GetNodeValue() / 1000.0;
        _disposables.Run(async token =>
        {
            if (start > GameClock.RealTime)
                await Wait.RealSeconds(start - GameClock.RealTime, token);
            ShowSpent(amount);
        });
    }

    private void ShowFace(int index)
    {
        // An index without a row leaves the previous face in place.
        if (DataContext.Tables.ProfileImage.GetDataNode(index) is not { } row)
            return;
        var face = _face.Get(row.ImagePath, Life);
        // The face is hidden while the camera is far from the ground, and must be there at once when the camera comes back.
        Assets.Keep(face);
        _profileImage.SetSpriteSafe(face);
    }

    private void ShowSpent(long amount) =>
        _baseItemList
            .OrNull()
            ?.AddItem<UIActionPointAnimation>(floater =>
            {
                // Negated, since the amount arrives as a positive count of points spent: 5 becomes
                // -5.
                floater.Initialize(-amount);
                floater.OnReachedObservable.Take(1).Subscribe(_disposables, reached => _baseItemList?.RemoveItem(reached));
            });

    private void ShowName(CharacterContextData character) => _txtmName.SetTextSafe(Markup.Literal(character.Name));

    private void ShowPower(long power) => _txtmGodPower.SetTextSafe((_shownPower = power).ToThousandSeperated());

    private void CountPower(long power) => _counting.Run(_disposables, _shownPower, power, ShowPower);
}
