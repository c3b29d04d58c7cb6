namespace NetworkMessage;

// Stats are equal when their class and all their values are equal, so that a list can find the stat to remove.

public partial class BaseStatData
{
    public override bool Equals(object? other) =>
        other is BaseStatData stat && stat.GetType() == GetType() && stat.templateId == templateId && stat.value == value;

    public override int GetHashCode() => HashCode.Combine(templateId, value);
}

public partial class StatData
{
    public override bool Equals(object? other) => base.Equals(other) && ((StatData)other!).reason == reason;

    public override int GetHashCode() => HashCode.Combine(base.GetHashCode(), reason);
}

public partial class CharacterStatisticData
{
    /// <summary>The value of `param1` or `param2` when the statistic's `type` does not use it.</summary>
    public const int DefaultParam = -1;
}
