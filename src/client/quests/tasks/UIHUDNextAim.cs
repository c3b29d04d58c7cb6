using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The panel on the main screen that says what to do next, once the story is over. Usually this is a side quest, with what has to be done
/// first for it. While all builders are busy, it is a quest outside the city. During the war of kingdoms it is an ally's rally or the
/// citadel. A raid on the player's city comes before the quests, and a fire in the city before everything, until the player has opened the
/// wall's window. The fire and the war are shown during the story too, below the story's panel.
/// </summary>
public sealed class UIHUDNextAim : UIWidget
{
    private const string TempleLevel = "TempleLevel";
    private const string HillfolkLevel = "HillfolkLevel";
    private const string BuildAny = "BuildAny";

    // The height of the story's panel with the gap below it, in canvas units.
    private const float StoryPanelHeight = 84;

    // The panel's visible part; hidden when there is nothing to suggest.
    [Required]
    private SceneObject _content;

    [Required]
    private UIORVEKButton _button;

    [Required]
    private Label _txtmAim;

    private Picture? _icon;
    private Label? _txtmFirst;

    // `_whileRunning` is the quest's picture and a sign that a tap leads there, `_whenDone` the reward that waits.
    private List<SceneObject> _whileRunning = [],
        _whenDone = [];

    private Aim? _aim;

    /// <summary>
    /// What the panel suggests. `First` is what has to be done before, or null. `IsDone` is true when a reward can be claimed.
    /// </summary>
    private sealed record Aim(string? Icon, string Text, Action Go, string? First = null, bool IsDone = false);

    private static QuestManager Quests => QuestManager.Instance;

    // The season's state is checked too, since players may stay on the war's server for some minutes after the end.
    private static bool IsAtWar => MyCharacterContextManager.Instance.InSvSServer() && SVSInfoManager.Instance.State == ESeasonState.Open;

    private static bool HasStory => !Quests.GetGuideMissions().IsAllChapterCleared;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, () => _aim?.Go());
        Quests.GetGuideMissions().OnUpdatedAttainment.Listen(_disposables, _ => Refresh());
        Quests.GetSideQuestUpdateSubscriber().Listen(_disposables, _ => Refresh());
        ConstructionManager.Instance.OnTilerChanged.Subscribe(_disposables, _ => Refresh());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => Refresh());
        ConstructionManager.Instance.CanConstruction.Skip(1).Subscribe(_disposables, _ => Refresh());
        GovernorManager.Instance.WallStatusData.CurrentState.Skip(1).Subscribe(_disposables, _ => Refresh());
        CitadelManager.Instance.OnChanged.Listen(_disposables, Refresh);
        RaidManager.Instance.OnChanged.Listen(_disposables, Refresh);
        RallyManager.Instance.OnRallyCreatedOrRemoved.Listen(_disposables, Refresh);
        MyTroopContextMananger.Instance.OnUpdatedLatestTroopTargetSummaryData.Listen(_disposables, Refresh);
        // Some changes come without a signal, when their time has come: a rally sets out, a raid is forgotten, the war ends.
        Util.PeriodicCall(Refresh, 1).EndWith(_disposables);
        Refresh();
    }

    private void Refresh()
    {
        _aim = FindAim();
        _content.Active = _aim is not null;
        Owner.MakeRect().Offset = new Vector2(0, HasStory ? -StoryPanelHeight : 0);
        if (_aim is not { } aim)
            return;
        _icon.SetSpriteSafe(QuestResource.GetIcon(aim.Icon ?? "quests"));
        _txtmAim.Text = aim.Text;
        _txtmFirst.SetActiveSafe(aim.First is not null);
        _txtmFirst.SetTextSafe(StringUtil.FormatUI("NextAim_First", aim.First));
        _whileRunning.SetActiveSafe(!aim.IsDone);
        _whenDone.SetActiveSafe(aim.IsDone);
    }

    private static Aim? FindAim()
    {
        if (GovernorManager.Instance.WallStatusData.IsFireNews)
            return new("fire", StringUtil.FormatUI("NextAim_Fire"), static () => UIManager.Instance.OpenPopupAsync("UIBuildingWallPopup"));
        if (HasStory && !IsAtWar)
            return null;
        return (IsAtWar ? FindBattle() : null) ?? FindRevenge() ?? (IsAtWar ? HoldCitadel() : FindQuest());
    }

    // First comes an ally's rally that the player can join, since it does not wait long; then the citadel, until the player's kingdom holds
    // it.
    private static Aim? FindBattle()
    {
        var call = RallyManager.Instance.RallyInfos.FirstOrDefault(static rally =>
            rally is { IsAllyRally: true, IsLeader: false, State: ERallyStateType.Ready } && !rally.StationData.IsJoined()
        );
        if (call is not null)
            return new(
                "rally",
                StringUtil.FormatUI("NextAim_Rally", Markup.Literal(call.CharacterName)),
                static () => UIManager.Instance.OpenPopupAsync("UIRallyPopup")
            );
        return CitadelManager.Instance.IsOurs ? null : new("leader", StringUtil.FormatUI("NextAim_War"), GoToCitadel);
    }

    private static Aim? FindRevenge()
    {
        var raids = RaidManager.Instance;
        if (raids.Raider is { } raider)
            return new(
                "attack",
                StringUtil.FormatUI("NextAim_Revenge", Markup.Literal(raider.name)),
                () => GoTo(raids.FindHome(raider.name) ?? raider.position)
            );
        if (raids.Scouter is { } scouter && raids.FindHome(scouter.characterName) is { } home)
            return new("scout", StringUtil.FormatUI("NextAim_Scouted", Markup.Literal(scouter.characterName)), () => GoTo(home));
        return null;
    }

    private static Aim HoldCitadel() => new("defend", StringUtil.FormatUI("NextAim_Hold"), GoToCitadel);

    // Returns the side quest to show: one with a reward that can be claimed, else what the builders or, if they are busy, the soldiers can
    // do next, else the one that is nearest to its goal. Quests for which no builder can begin anything now are left out.
    private static Aim? FindQuest()
    {
        var construction = ConstructionManager.Instance;
        var canBuild = construction.CanConstruction.Value;
        var canRaiseTemple = canBuild && construction.FindBuilding(EBuildingType.Temple) is not { IsUnderConstruction: true };
        var first = canBuild ? TempleLevel : HillfolkLevel;
        var quest = Quests
            .GetSideQuests()
            .Where(quest => quest.IsCompelete || CanBegin(quest))
            .OrderByDescending(static quest => quest.State)
            .ThenByDescending(quest => quest.Id == first)
            .ThenByDescending(static quest => quest.Id is TempleLevel or HillfolkLevel)
            .ThenByDescending(static quest => quest.Share)
            .FirstOrDefault();
        if (quest is null)
            return null;
        var obstacle = quest.IsCompelete ? null : FindObstacle(quest);
        return new(quest.IconResourcePath, quest.Desc, Follow, obstacle?.Text, quest.IsCompelete);

        bool CanBegin(QuestAttainment quest) =>
            quest.Id switch
            {
                TempleLevel => canRaiseTemple,
                BuildAny => canBuild,
                _ => true,
            };

        void Follow()
        {
            if (obstacle is not null)
                obstacle.Go();
            else if (quest is { IsCompelete: false, ShortcutCommand: { Length: > 0 } way })
                ShortcutManager.Instance.StartShortcut(way);
            else
                UIHUDQuest.OnQuestIconClicked();
        }
    }

    // Returns the building that has to be raised before the temple's next level, if possible one without a builder. Null for quests with
    // another goal, and when nothing is in the way.
    private static Prerequisite? FindObstacle(QuestAttainment quest)
    {
        if (quest.Id != TempleLevel || ConstructionManager.Instance.FindBuilding(EBuildingType.Temple)?.GetNextLevelNode() is not { } next)
            return null;
        var missing = BuildingUtils.GetMissingLevels(next);
        var level =
            missing.Find(static one => BuildingUtils.FindNearestTo(one) is not { IsUnderConstruction: true }) ?? missing.FirstOrDefault();
        return level is null ? null : Prerequisite.Of(level);
    }

    private static void GoToCitadel()
    {
        if (CitadelManager.Position is { } place)
            GoTo(place);
    }

    private static void GoTo(Vector2 place) =>
        CameraSettingResource
            .Instance.TryCameraAction(
                CameraActionTargetType.CoordinateSearch,
                CameraSettingResource.CameraActionAdditionalParam.Create(place)
            )
            .Forget();
}
