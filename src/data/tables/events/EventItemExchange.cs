/*
 * Pairs what a player hands in with what comes back: each exchange holds one list of stuffs to
 * give and one of rewards. A separate list on the event row names stuffs for removal, each with
 * reward stuffs of its own.
 */
namespace DataCenter.EventItemExchange;

/// <summary>Events that exchange collected things for rewards.</summary>
[Table(141)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ECivilizationType CivilizationType { get; }
    public partial ExchangeInfoNode[] ExchangeInfoList { get; }
    public partial RemovalStuffInfoNode[] RemovalStuffInfoList { get; }
}

[Row]
public sealed partial class ExchangeInfoNode
{
    [Key] public partial int Index { get; }
    /// <summary>
    /// Null means that the row sets no number, which a reader must keep apart from 0.
    /// </summary>
    public partial int? ExchangeNumber { get; }
    public partial ExchangeStuffNode[] ExchangeStuffList { get; }
    public partial ExchangeRewardNode[] ExchangeRewardList { get; }
}

[Row]
public sealed partial class ExchangeStuffNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class ExchangeRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class RemovalStuffInfoNode
{
    public partial EStuffType StuffType { get; }
    /// <summary>
    /// The key is the id alone, without StuffType, so two entries with the same id clash even if
    /// their types differ. No amount is stored for the removed stuff, only for its rewards.
    /// </summary>
    [Key] public partial string StuffId { get; }
    public partial RewardStuffInfoNode[] RewardStuffInfoList { get; }
}

[Row]
public sealed partial class RewardStuffInfoNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
