/*
 * Gives each event one flat list of quests, with no split into days. The root holds the rows in
 * DataList itself, and the private setters let other classes read the properties but not assign
 * them. No time of reset is stored in the rows.
 */
namespace DataCenter.EventDailyResetQuest;

/// Event quests that start anew each day.
[Table(76)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public int TemplateId { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
