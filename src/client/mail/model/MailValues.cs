using DataCenter;

namespace Verdanth;

/// <summary>The player's answer to an invitation.</summary>
public enum InteractedState : byte
{
    None,
    Accept,
    Reject,
}

public enum EMailDeleteFailReason
{
    None,
    HasRewards,
}

/// <summary>How far the download of a mail's details has come.</summary>
public enum EMailDetailState
{
    None,
    Loading,
    Loaded,
    Failed,
}

/// <summary>One place of an event's final ranking.</summary>
public sealed record RankItemParam(int Rank, string Name, string AllianceInitial, long Point);

/// <summary>The reward for the places from `MaxRank`, the best one, to `MinRank`.</summary>
public sealed record RankRewardItemParam(List<StuffData> Rewards, int MinRank, int MaxRank = 0);

public sealed record SVSPointInfo(ESvSPointType PointType, long Amount);

/// <summary>The type of the summary or the details for kinds of mail that have none.</summary>
public sealed class DefaultMailSchemaType : SharedRecord
{
    public override int GetLength() => 0;

    public override void Write(ref WireWriter writer) { }

    protected override void AppendFields(LogText text) { }
}
