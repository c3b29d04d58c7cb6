/*
 * Gives each of these record classes one shared instance, `Null`. `readonly` protects only the
 * reference, not the fields, so a change made by one user would be seen by all others.
 */
namespace NetworkMessage;

// Empty records that are used in place of null. They must not be changed.

public partial class StuffData
{
    public static readonly StuffData Null = new();
}

public partial class FieldObjectData
{
    public static readonly FieldObjectData Null = new();
}

public partial class FieldObjectSummaryData
{
    public static readonly FieldObjectSummaryData Null = new();
}

public partial class FieldObjectUpdateData
{
    public static readonly FieldObjectUpdateData Null = new();
}

public partial class FieldObjectMoveData
{
    public static readonly FieldObjectMoveData Null = new();
}

public partial class FieldObjectBattleData
{
    public static readonly FieldObjectBattleData Null = new();
}

public partial class AllianceData
{
    public static readonly AllianceData Null = new();
}

public partial class AllianceDetailData
{
    /// <summary>
    /// Nested reads through `baseData` reach the shared `AllianceData.Null`, not a separate record.
    /// </summary>
    public static readonly AllianceDetailData Null = new() { baseData = AllianceData.Null };
}

public partial class AllianceFullData
{
    /// <summary>
    /// Continues the chain: `AllianceFullData.Null.allianceData.baseData` is `AllianceData.Null`
    /// itself.
    /// </summary>
    public static readonly AllianceFullData Null = new() { allianceData = AllianceDetailData.Null };
}

public partial class AllianceListingViewData
{
    public static readonly AllianceListingViewData Null = new();
}

public partial class KingSummaryData
{
    public static readonly KingSummaryData Null = new();
}
