using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The player's own corner: face, name, combat power and action points.</summary>
public sealed class UIHUDProfile : UIWidget
{
    private readonly CountingNumber _counting = new(seconds: 0.4);
    private readonly AssetSlot<Sprite> _face = new();
    private long _shownPower;
    private Picture? _profileImage;
    private Label? _txtmName,
        _txtmGodPower;
    private UIORVEKButton? _btnOpenProfile;
    private UICurrency? _actionPoint;

    // Spent action points float away from here.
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
        GovernorManager.Instance.CharacterInfo.GodPowerReactive.Skip(1).Subscribe(_disposables, CountPower);
        GovernorManager.Instance.SpentAciontPointObservable.Subscribe(_disposables, ShowSpent);
        _btnOpenProfile.OnClickAddListenerSafe(static () => ShortcutManager.OpenPopup("UIProfilePopup")).EndWith(_disposables);
    }

    private void ShowFace(int index)
    {
        if (DataContext.Tables.ProfileImage.GetDataNode(index) is { } row)
            _profileImage.SetSpriteSafe(_face.Get(row.ImagePath, Life));
    }

    private void ShowSpent(long amount) =>
        _baseItemList
            .OrNull()
            ?.AddItem<UIActionPointAnimation>(floater =>
            {
                floater.Initialize(-amount);
                floater.OnReachedObservable.Take(1).Subscribe(_disposables, reached => _baseItemList?.RemoveItem(reached));
            });

    private void ShowName(CharacterContextData character) => _txtmName.SetTextSafe(Markup.Literal(character.Name));

    private void ShowPower(long power) => _txtmGodPower.SetTextSafe((_shownPower = power).ToThousandSeperated());

    private void CountPower(long power) => _counting.Run(_disposables, _shownPower, power, ShowPower);
}
