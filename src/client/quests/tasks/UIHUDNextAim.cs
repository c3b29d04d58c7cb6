using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// The next aim on the main screen, once the story is over: one of the side quests, with what stands in its way. While all builders are at
/// work it lies outside the city. In the war of kingdoms it is the citadel. A tap leads on.
/// </summary>
public sealed class UIHUDNextAim : UIWidget
{
    private const string TempleLevel = "TempleLevel",
        HillfolkLevel = "HillfolkLevel";

    /// <summary>Everything that is seen of it.</summary>
    [Required]
    private SceneObject _content = null!;

    [Required]
    private UIORVEKButton _button = null!;

    [Required]
    private Label _txtmAim = null!;

    private Picture? _icon;
    private Label? _txtmFirst;

    /// <summary>The quest's picture and the way there, or the reward that waits.</summary>
    private List<SceneObject> _whileRunning = [],
        _whenDone = [];

    private QuestAttainment? _quest;
    private Prerequisite? _obstacle;

    private static QuestManager Quests => QuestManager.Instance;
    private static bool IsAtWar => MyCharacterContextManager.Instance.InSvSServer();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, Follow);
        Quests.GetGuideMissions().OnUpdatedAttainment.Listen(_disposables, _ => Refresh());
        Quests.GetSideQuestUpdateSubscriber().Listen(_disposables, _ => Refresh());
        ConstructionManager.Instance.OnTilerChanged.Subscribe(_disposables, _ => Refresh());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => Refresh());
        ConstructionManager.Instance.CanConstruction.Skip(1).Subscribe(_disposables, _ => Refresh());
        FieldObjectContextManager.Instance.AddSpawnedListener(RefreshFor).EndWith(_disposables);
        FieldObjectContextManager.Instance.OnUpdated.Listen(_disposables, change => RefreshFor(change.Object));
        Refresh();
    }

    private void RefreshFor(FieldObjectCommon one)
    {
        if (one is FieldObjectLokiSanctuary)
            Refresh();
    }

    private void Refresh()
    {
        _quest = Quests.GetGuideMissions().IsAllChapterCleared && !IsAtWar ? FindAim() : null;
        _content.Active = _quest is not null || IsAtWar;
        if (IsAtWar)
        {
            _icon.SetSpriteSafe(QuestResource.GetIcon("leader"));
            var isWon = FieldObjectContextManager.Instance.FieldObjects.Any(static one => one is FieldObjectLokiSanctuary && one.IsAlly());
            _txtmAim.Text = StringTable.GetUIString(isWon ? "NextAim_WarWon" : "NextAim_War") ?? "";
            _txtmFirst.SetActiveSafe(false);
        }
        if (_quest is not { } quest)
            return;
        _obstacle = quest.IsCompelete ? null : FindObstacle(quest);
        _icon.SetSpriteSafe(QuestResource.GetIcon(quest.IconResourcePath ?? "quests"));
        _txtmAim.Text = quest.Desc;
        _txtmFirst.SetActiveSafe(_obstacle is not null);
        _txtmFirst.SetTextSafe(StringUtil.FormatUI("NextAim_First", _obstacle?.Text));
        _whileRunning.SetActiveSafe(!quest.IsCompelete);
        _whenDone.SetActiveSafe(quest.IsCompelete);
    }

    // A reward that waits, what the builders or else the soldiers can do next, or what is nearest to its end.
    private static QuestAttainment? FindAim()
    {
        var first = ConstructionManager.Instance.CanConstruction.Value ? TempleLevel : HillfolkLevel;
        return Quests
            .GetSideQuests()
            .OrderByDescending(static quest => quest.State)
            .ThenByDescending(quest => quest.Id == first)
            .ThenByDescending(static quest => quest.Id is TempleLevel or HillfolkLevel)
            .ThenByDescending(static quest => quest.Share)
            .FirstOrDefault();
    }

    // What the temple's next level waits for.
    private static Prerequisite? FindObstacle(QuestAttainment quest) =>
        quest.Id == TempleLevel && ConstructionManager.Instance.FindBuilding(EBuildingType.Temple)?.GetNextLevelNode() is { } next
            ? BuildingUtils.GetUnmetPrerequisites(next).FirstOrDefault()
            : null;

    private void Follow()
    {
        if (IsAtWar)
            GoToCitadel();
        else if (_obstacle is { } obstacle)
            obstacle.Go();
        else if (_quest is { IsCompelete: false, ShortcutCommand: { Length: > 0 } way })
            ShortcutManager.Instance.StartShortcut(way);
        else
            UIHUDQuest.OnQuestIconClicked();
    }

    private static void GoToCitadel()
    {
        if (
            FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.LokiSanctuary)?.SpotDataList.FirstOrDefault() is
            { Position: var place }
        )
            CameraSettingResource
                .Instance.TryCameraAction(
                    CameraActionTargetType.CoordinateSearch,
                    CameraSettingResource.CameraActionAdditionalParam.Create(new Vector2(place.X, place.Y))
                )
                .Forget();
    }
}
