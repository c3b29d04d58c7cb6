using DataCenter;

namespace Verdanth;

/// <summary>
/// What goes on in a building, as its drawing shows it. Training, research and healing set it with `Building.SetWork`. `Salute` follows for
/// a moment when the result has been taken.
/// </summary>
public enum EBuildingWork
{
    Idle,
    Busy,
    Done,
    Salute,
}

/// <summary>One building of a city: its record, its look, and what can be asked about it.</summary>
public sealed partial class Building : VillageObject
{
    /// <summary>
    /// Called when the building is touched while a balloon hangs over it. Returns true when the balloon has taken the touch.
    /// </summary>
    public Func<bool>? OnBalloonTouched { get; set; }

    /// <summary>The building's record; a `LatestMainBuildingData` for the temple.</summary>
    public LatestBuildingData LatestData { get; private set; } = null!;

    /// <summary>
    /// Whether the building is being upgraded rather than built: it stays visible, and some buildings, such as the pub, can be used
    /// meanwhile.
    /// </summary>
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

    /// <summary>Sets up a building that the player is still placing.</summary>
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

    /// <summary>Ends the placing of a building, which the server has accepted and told of in `data`.</summary>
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

    // --- Level and upgrades

    public bool IsMaxLevel => this.GetNextLevelNode() is null;

    /// <summary>Whether the building has a next level and no builder at work on it. What that level needs is not checked.</summary>
    public bool OffersUpgrade => HasLevel && !IsMaxLevel && !IsUnderConstruction;

    /// <summary>The toast that says why the next level cannot be begun; null when at most a free builder or the price is missing.</summary>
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

    /// <summary>Whether the temple's next level begins a new age.</summary>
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

    /// <summary>Passes a touch on to the balloon over the building. Returns true when the balloon has taken it.</summary>
    public bool OnBalloonTouch() => ObjectId != ObjectIdType.Null && OnBalloonTouched?.Invoke() == true;
}
