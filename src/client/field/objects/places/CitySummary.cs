namespace Verdanth;

/// <summary>Summary of a city that may be too far away to be loaded. The city's level and age are unknown.</summary>
public sealed class CitySummary(CitySummaryData data)
    : FieldObjectSummaryBase(data, EFieldObjectType.City),
        IHasAlliance,
        IFieldObjectStayable
{
    public int ProfileImageIndex => data.characterImage;
    public long CharacterId => data.characterId;
    public string Nickname => data.characterName;
    public long AllianceId => data.allianceId;
    public string AllianceInitial => data.allianceInitial;
    public string AllianceName => data.allianceName;

    public override string Name => Nickname;

    protected override bool CheckMine() => MyCharacterContextManager.Instance.IsMyCity(GetObjectId());
}
