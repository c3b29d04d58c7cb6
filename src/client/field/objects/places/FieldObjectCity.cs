using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A player's city on the map. The player's new troops all set out through `MarchToTarget` of the player's own city.</summary>
public sealed partial class FieldObjectCity : FieldObjectStayableBase, IHasAlliance
{
    /// <summary>Whether a tap opens the panel with the city's owner.</summary>
    public bool CanSelectCity { get; set; } = true;

    public long CharacterId { get; private set; }
    public string Nickname { get; private set; } = "";
    public byte CharacterImage { get; private set; }
    public string AllianceInitial { get; private set; } = "";

    /// <summary>The level of the temple, which is the city's level.</summary>
    public int TempleLevel { get; private set; }

    public ECivilizationType CivilType { get; private set; }
    public EAge Age { get; private set; }
    public ESocialBuildingState CitySocialBuildingState { get; private set; }

    /// <summary>Whether a peace shield protects the city from attacks.</summary>
    public bool ShieldState { get; private set; }

    public int KingdomTitleTemplateId { get; private set; }

    /// <summary>
    /// One bit for each effect on the city: what is drawn around it, such as its protection, and the buffs of its kingdom title.
    /// </summary>
    public long BuffEffects { get; private set; }

    // The signals pass the old value, except `OnSocialBuildingStateChanged`, `OnKingdomTitleChanged` and `OnObjectBuffEffectChanged`, which
    // pass the new one.
    public Signal<string> OnCharacterNameChanged { get; } = new();
    public Signal<int> OnTempleLevelChanged { get; } = new();
    public Signal<ECivilizationType> OnCivilizationChanged { get; } = new();
    public Signal<EAge> OnAgeChanged { get; } = new();
    public Signal<long> OnAllianceChanged { get; } = new();
    public Signal<ESocialBuildingState> OnSocialBuildingStateChanged { get; } = new();
    public Signal<int> OnKingdomTitleChanged { get; } = new();
    public Signal<long> OnObjectBuffEffectChanged { get; } = new();

    public bool IsMyCity => MyCharacterContextManager.Instance.IsMyCity(ObjectId);

    public override string GetSubTypeString() => Age.ToString();

    public override int GetLevel() => TempleLevel;

    public override string GetName() => StringUtil.GetAllianceInitialAndName(Nickname, AllianceInitial);

    public override int? OwnerCityLevel => TempleLevel;

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not CityData record)
            return;
        CharacterId = record.characterId;
        Take(ToUpdate(record));
        Age = FindAge();
        CitySocialBuildingState = record.buildingState;
        UpdateTargetOnMeData(record.targetOnMe);
    }

    /// <summary>Applies all data that the server sends for the player's own city.</summary>
    public void Update(CityData record)
    {
        Update(ToUpdate(record));
        UpdateTargetOnMeData(record.targetOnMe);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is not UpdateCityData city)
        {
            base.Update(update);
            return;
        }
        var (name, level, civilization) = (Nickname, TempleLevel, CivilType);
        var (allianceId, initial, title, effects, age) = (AllianceId, AllianceInitial, KingdomTitleTemplateId, BuffEffects, Age);
        Take(city);
        UpdateSocialBuildingState(city.buildingState);
        if (name != Nickname)
            OnCharacterNameChanged.Raise(name);
        if (effects != BuffEffects)
            OnObjectBuffEffectChanged.Raise(BuffEffects);
        if (title != KingdomTitleTemplateId)
        {
            OnKingdomTitleChanged.Raise(KingdomTitleTemplateId);
            KingdomTitleManager.OnChangedCityKingdomTitle();
        }
        if (level != TempleLevel)
        {
            TellPlatform("charlevel", TempleLevel.ToString());
            OnTempleLevelChanged.Raise(level);
            Age = FindAge();
            if (age != Age)
                OnAgeChanged.Raise(age);
        }
        if (civilization != CivilType)
        {
            TellPlatform("tribe", CivilType.ToString());
            OnCivilizationChanged.Raise(civilization);
        }
        if (allianceId != AllianceId || initial != AllianceInitial)
        {
            TellPlatform("guildid", AllianceId == 0 ? "none" : AllianceId.ToString());
            OnAllianceChanged.Raise(allianceId);
            RaiseRelationShipChanged();
        }
    }

    public void UpdateSocialBuildingState(ESocialBuildingState state)
    {
        if (CitySocialBuildingState == state)
            return;
        CitySocialBuildingState = state;
        OnSocialBuildingStateChanged.Raise(state);
    }

    /// <summary>Removes the component that draws the city. The player's own city keeps it as long as the city is on the map.</summary>
    public override void DespawnComponent(EObjectDespawnReason reason)
    {
        if (!IsMyCity || !IsAlive)
            base.DespawnComponent(reason);
    }

    protected override ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    public override bool CheckMine(bool withStay) => IsMyCity;

    private void Take(UpdateCityData city)
    {
        (Nickname, CharacterImage, AllianceInitial) = (city.characterName, city.characterImage, city.allianceInitial);
        (CivilType, PrimaryCommanderId) = (city.civilType, city.commanderId);
        (ShieldState, KingdomTitleTemplateId, BuffEffects) = (city.usingPeaceShield, city.kingdomTitleTemplateId, city.effects);
        TempleLevel = Math.Max(1, city.templeLevel);
        UpdateAllianceId(city.allianceId);
    }

    private EAge FindAge() => CityGround.AgeOf(DataContext.Tables.BuildingLevel.GetDataNode(EBuildingType.Temple, TempleLevel)) ?? Age;

    private void TellPlatform(string what, string value)
    {
        if (IsMyCity)
            BWKelvarManager.Instance.Kelvar.SendAssignInfoUser(what, value);
    }

    private static UpdateCityData ToUpdate(CityData record) =>
        new()
        {
            objectId = record.objectId,
            characterName = record.characterName,
            characterImage = record.characterImage,
            templeLevel = record.templeLevel,
            civilType = record.civilType,
            commanderId = record.commanderId,
            allianceId = record.allianceId,
            allianceInitial = record.allianceInitial,
            buildingState = record.buildingState,
            usingPeaceShield = record.usingPeaceShield,
            kingdomTitleTemplateId = record.kingdomTitleTemplateId,
            effects = record.effects,
        };
}
