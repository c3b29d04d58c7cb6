using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// What a building does besides being there. Training, research and healing tell theirs with `Building.SetWork`; who has been taken over
/// salutes for a moment.
/// </summary>
public enum EBuildingWork
{
    Idle,
    Busy,
    Done,
    Salute,
}

/// <summary>One building of a city: its record, its looks, and what can be asked of it.</summary>
public sealed partial class Building : VillageObject
{
    /// <summary>What a touch is for while something waits over the building: true when it was taken.</summary>
    public Func<bool>? OnBalloonTouched { get; set; }

    /// <summary>The record that is shown; a `LatestMainBuildingData` for the temple.</summary>
    public LatestBuildingData LatestData { get; private set; } = null!;

    /// <summary>What goes on is an upgrade: the building stands and can be used.</summary>
    public bool IsUpgrading { get; set; }

    public EBuildingWork Work { get; private set; }

    public DataCenter.BuildingBasic.DataNode BasicDataNode => LatestData.BasicData;
    public int Level => LatestData.LevelData.Level;
    public bool IsDeployable => BasicDataNode.IsDeployable;
    public bool IsShowNextAgeEffect => BasicDataNode.IsShowNextAgeEffect;

    public override EBuildingType BuildingType => BasicDataNode.Id;
    public override EBuildingCategory BuildingCategory => BasicDataNode.Category;
    public override int Size => BasicDataNode.Size;
    public override int TemplateId => BasicDataNode.TemplateId;
    public override bool HasLevel => BasicDataNode.IsUpgradable;
    public override string BuildingName => StringTable.GetBuildingNameString(DataId) ?? "";
    public override string DataId => BuildingType.ToString();

    private bool IsMine => MyCharacterContextManager.Instance.IsMyCharacter(CharacterId);

    // --- Set-up

    /// <summary>A building that is only being placed.</summary>
    public void Initialize(long characterId, int templateId, int x, int y, EAge age)
    {
        SetTemporaryBuilding();
        Initialize(characterId, VillageContextManager.Instance.GetMyVillageTemporaryBuildingData(templateId, x, y), age);
        State = EBuildingState.Moving;
    }

    public void Initialize(long characterId, LatestBuildingData data, EAge age)
    {
        (CharacterId, LatestData, Age) = (characterId, data, age);
        ObjectId = data.BuildingOId;
        IsInvisible = data.IsInvisible;
        GridPosition = new GridPosition(data.GridPosX, data.GridPosY, Size);
        State = EBuildingState.Built;
        IsMainBuiling = data is LatestMainBuildingData;
        Owner.Name = DataId;
    }

    /// <summary>The server knows it now.</summary>
    public void ConvertToNormalBuilding(LatestBuildingData data)
    {
        ConvertToNormalBuilding();
        LatestData = data;
        ObjectId = data.BuildingOId;
    }

    public override void OnReused()
    {
        base.OnReused();
        (IsUpgrading, Work, OnBalloonTouched, _progress, FarView) = (false, EBuildingWork.Idle, null, null, 0);
    }

    public override void OnReturn()
    {
        _salute?.Dispose();
        HideUnderConstruction();
        base.OnReturn();
    }

    // --- Questions

    public bool IsMaxLevel => this.GetNextLevelNode() is null;

    /// <summary>The building has a next level and no builder at work on it, whatever that level may still need.</summary>
    public bool OffersUpgrade => HasLevel && !IsMaxLevel && !IsUnderConstruction;

    /// <summary>The toast that says why the next level cannot be begun; null when only builder and price are left to settle.</summary>
    [RowOf("UIToast")]
    public string? UpgradeRefusal =>
        this switch
        {
            { IsUnderConstruction: true } => "Fail_BuildIsAlareadyStart",
            { HasLevel: false } => "Fail_BuildingUpgradeIsNotAvailable",
            { IsMaxLevel: true } => "Fail_BuildingIsAlreadyMaxLevel",
            _ when !BuildingUtils.IsUpgradableBuild(BuildingType, Level) => "Fail_BuildingUpgradeIsNotAvailable",
            _ when BuildingButtons.WorkBefore(EButtonType.Upgrade, this) is not null => "Fail_UpgradeWhileAtWork",
            _ => null,
        };

    public bool IsGELevel(EBuildingType type, int level) => BuildingType == type && Level >= level && !IsTemporaryBuilding;

    [Listed]
    public int GetGodPower() => LatestData.LevelData.GodPower;

    /// <summary>The temple's next level begins a new age.</summary>
    public bool IsAgePromotable => LatestData is LatestMainBuildingData temple && temple.CheckNextLevelChangingAge();

    public static IReadOnlyList<DataCenter.BuildingLevel.DataNode> GetLevelDataList(EBuildingType type) =>
        [.. DataContext.Tables.BuildingLevel.DataList.Where(row => row.BuildingType == type).OrderBy(static row => row.Level)];

    [Listed]
    public int GetAvailableTroopsCount() =>
        LatestData
            .LevelData.StatDataList.Where(static stat => stat.RefNodeBy_StatId()?.StatType == EStatType.Troops)
            .Sum(static stat => int.TryParse(stat.StatValue, out var count) ? count : 0);

    [Listed]
    public int GetCommanderLine() => int.TryParse(LatestData.GetStatValue("CommanderLine"), out var lines) ? lines : 0;

    /// <summary>True when a balloon over it takes the touch.</summary>
    public bool OnBalloonTouch() => ObjectId != ObjectIdType.Null && OnBalloonTouched?.Invoke() == true;
}
