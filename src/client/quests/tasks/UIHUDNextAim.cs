using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// The next aim on the main screen, once the story is over: one of the side quests, with what stands in its way. A tap leads on.
/// </summary>
public sealed class UIHUDNextAim : UIWidget
{
    private const string TempleLevel = "TempleLevel";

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

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, Follow);
        Quests.GetGuideMissions().OnUpdatedAttainment.Listen(_disposables, _ => Refresh());
        Quests.GetSideQuestUpdateSubscriber().Listen(_disposables, _ => Refresh());
        ConstructionManager.Instance.OnTilerChanged.Subscribe(_disposables, _ => Refresh());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => Refresh());
        Refresh();
    }

    private void Refresh()
    {
        _quest = Quests.GetGuideMissions().IsAllChapterCleared ? FindAim() : null;
        _content.Active = _quest is not null;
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

    // A reward that waits, the temple's next level, or else what is nearest to its end.
    private static QuestAttainment? FindAim() =>
        Quests
            .GetSideQuests()
            .OrderByDescending(static quest => quest.State)
            .ThenByDescending(static quest => quest.Id == TempleLevel)
            .ThenByDescending(static quest => quest.Share)
            .FirstOrDefault();

    // What the temple's next level waits for.
    private static Prerequisite? FindObstacle(QuestAttainment quest) =>
        quest.Id == TempleLevel && ConstructionManager.Instance.FindBuilding(EBuildingType.Temple)?.GetNextLevelNode() is { } next
            ? BuildingUtils.GetUnmetPrerequisites(next).FirstOrDefault()
            : null;

    private void Follow()
    {
        if (_obstacle is { } obstacle)
            obstacle.Go();
        else if (_quest is { IsCompelete: false, ShortcutCommand: { Length: > 0 } way })
            ShortcutManager.Instance.StartShortcut(way);
        else
            UIHUDQuest.OnQuestIconClicked();
    }
}
