namespace Verdanth;

/// <summary>Pictures and colours of the quests' screens.</summary>
public sealed class QuestResource : AssetSingleton<QuestResource>
{
    private Map<EQuestState, Color> _valueTextColor = [];

    public static Sprite? GetIcon(string name) => StuffUtil.FindIcon(name);

    /// <summary>Returns the colour of a quest's count: one while the quest runs, another once it is done.</summary>
    public Color GetValueColor(EQuestState state) =>
        _valueTextColor.Get(state > EQuestState.Progress ? EQuestState.Complete : EQuestState.Progress, Color.White);
}
