namespace DataCenter.HeroUsage;

/// Texts about heroes, by hero.
[Table(6)]
public sealed partial class Root
{
    public HeroNode[] HeroList { get; private set; }
}

[Row]
public sealed partial class HeroNode
{
    [Key] public string Id { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public string TitleText { get; private set; }
    public string? DetailTextType { get; private set; }
    public string? DetailText { get; private set; }
}
