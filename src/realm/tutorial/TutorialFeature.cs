namespace Realm;

/// <summary>
/// Saves how far a new player has come in the forced tutorial, and which guides a player has seen. Does nothing without `HasTutorial`.
/// </summary>
public sealed class TutorialFeature : Feature
{
    private DataCenter.TutorialForced.Root Script => Realm.Tables.TutorialForced;

    public static bool IsLearning(Player player) => player.Part<Lessons>().CurrentTemplateId != 0;

    protected override void Begin()
    {
        On<CS_CLEAR_TUTORIAL_FORCED>(
            (player, message) =>
                player.Send(new SC_CLEAR_TUTORIAL_FORCED { templateId = message.templateId, result = Clear(player, message.templateId) })
        );
        On<CS_TUTORIAL_COMPLETE>(
            (player, message) =>
                player.Send(new SC_TUTORIAL_COMPLETE { templateId = message.templateId, result = See(player, message.templateId) })
        );
    }

    // A character from an older version that has already built something doesn't get the tutorial.
    public override void Create(Player player)
    {
        if (Realm.Options.HasTutorial && player.Part<City>().Buildings.Values.All(static building => building.level <= 1))
            player.Part<Lessons>().CurrentTemplateId = Script.DataList.FirstOrDefault()?.TemplateId ?? 0;
    }

    public override void Login(Player player)
    {
        // Created even without a tutorial, since a part that a damaged file lacks counts as lost.
        var lessons = player.Part<Lessons>();
        if (!Realm.Options.HasTutorial)
            return;
        var last = Script.DataList.LastOrDefault()?.TemplateId ?? 0;
        player.Send(new SC_TUTORIAL_COMPLETE_LIST { completeList = [.. lessons.SeenGuides] });
        player.Send(
            IsLearning(player)
                ? new SC_TUTORIAL_FORCED_DATA
                {
                    currentTemplateId = lessons.CurrentTemplateId,
                    lastClearTemplateId = lessons.LastClearTemplateId,
                }
                : new SC_TUTORIAL_FORCED_DATA { currentTemplateId = last, lastClearTemplateId = last }
        );
    }

    // Ends a step of the tutorial. The ids rise from step to step, so a step that was done before changes nothing.
    private EResultCS Clear(Player player, int templateId)
    {
        var lessons = player.Part<Lessons>();
        if (Script.GetDataNodeByIndex(templateId) is not { } row)
            return EResultCS.FailedInvalidTutorial;
        if (!IsLearning(player) || templateId < lessons.CurrentTemplateId)
            return EResultCS.Success;
        (lessons.LastClearTemplateId, lessons.CurrentTemplateId) = (templateId, row.NextTemplateId);
        var beaten = row.GetEnemyIds().Select(Realm.Tables.NpcLevel.GetDataNodeByIndex).OfType<DataCenter.NpcLevel.DataNode>();
        Realm.Wallet.Reward(player, beaten.SelectMany(static enemy => enemy.DisplayRewardList));
        if (!IsLearning(player))
        {
            GiveShield(player);
            // For players who have skipped the pub's part of the tutorial.
            Realm.Feature<PubFeature>().OpenTutorialChest(player);
        }
        return EResultCS.Success;
    }

    private void GiveShield(Player player)
    {
        var seconds = Realm.Tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.AfterTutorialPeaceShield) / 1000;
        var shield = Realm.Tables.BuffInfo.DataList.FirstOrDefault(row =>
            row.BuffType == EBuffType.PeaceShield && row.ApplyTypeValue >= seconds
        );
        if (shield is not null)
            Realm.Feature<BuffFeature>().Give(player, shield);
    }

    private EResultCS See(Player player, int templateId)
    {
        if (Realm.Tables.TutorialGuide.GetDataNodeByIndex(templateId) is null)
            return EResultCS.FailedInvalidTutorial;
        var seen = player.Part<Lessons>().SeenGuides;
        if (!seen.Contains(templateId))
            seen.Add(templateId);
        return EResultCS.Success;
    }
}
