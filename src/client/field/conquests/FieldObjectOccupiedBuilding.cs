using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A crack, a pass or the sanctuary: a fixed building that alliances fight for while it is open. The alliance that holds it also has the
/// territory around it.
/// </summary>
public abstract partial class FieldObjectOccupiedBuilding : FieldObjectStayableBase, IOccupiedBuilding
{
    private Occupation _occupation = Occupation.None;

    /// <summary>
    /// The alliance that holds the building, and the building's state. The server sends these values for cracks, passes and the sanctuary.
    /// </summary>
    protected sealed record Occupation(
        long AllianceId,
        string Initial,
        string Name,
        AllianceSymbol? Symbol,
        EOccupiedBuildingState State,
        DateTime Since,
        ETerritoryState TerritoryState,
        bool FirstRewarded
    )
    {
        public static readonly Occupation None = new(0, "", "", null, EOccupiedBuildingState.Locked, default, ETerritoryState.None, false);
    }

    public int TemplateId { get; private set; }

    /// <summary>The building's row in the table of cracks, passes or sanctuaries; null if that table has none for it.</summary>
    public OccupiedBuildingRow? Row { get; private set; }
    public string AllianceInitial => _occupation.Initial;
    public string AllianceName => _occupation.Name;
    public AllianceSymbol? AllianceSymbol => _occupation.Symbol;
    public EOccupiedBuildingState BuildingState => _occupation.State;
    public DateTime BuildingStateLastUpdateTime => _occupation.Since;
    public ETerritoryState TerritoryState => _occupation.TerritoryState;
    public bool CanFirstReward => !_occupation.FirstRewarded;

    public DataCenter.FieldObjectOccupiedBuilding.DataNode? OccupiedBuildingNode =>
        DataContext.Tables.FieldObjectOccupiedBuilding.GetDataNode(FieldObjectType);

    public DataCenter.FieldObjectOccupiedBuilding.OccupiedBuildingStateSettingNode? OccupiedBuildingStateSettingNode =>
        OccupiedBuildingNode?.OccupiedBuildingStateSettingList.FirstOrDefault(setting => setting.SubType == Row?.SubType);

    public Signal<FieldObjectOccupiedBuilding> OnUpdatedOccupiedBuilding { get; } = new();

    public bool IsCurrentProtectState =>
        BuildingState is EOccupiedBuildingState.Locked or EOccupiedBuildingState.OpenWait or EOccupiedBuildingState.Closed;

    public override int GetLevel() => Row?.Level ?? 0;

    public override string? GetSubTypeString() => Row?.SubType;

    public override string GetName() =>
        this.IsOccupiedAlliance() ? StringUtil.FormatUI("AllianceOccupiedBuildingName", AllianceInitial, Row?.Name) : Row?.Name ?? "";

    /// <summary>Returns the time at which the building's state will change by itself; null if the state has no fixed end.</summary>
    public DateTime? GetNextStateDateTime()
    {
        if (OccupiedBuildingStateSettingNode is not { } setting)
            return null;
        int? minutes = BuildingState switch
        {
            EOccupiedBuildingState.OpenWait => setting.OpenedWaitMinute,
            EOccupiedBuildingState.Opened when !setting.KeepOpened => setting.OpenedMinute ?? 0,
            EOccupiedBuildingState.Closed => setting.ClosedMinute ?? 0,
            EOccupiedBuildingState.FullOpenWait => Row?.FullOpenWaitMinute ?? 0,
            _ => null,
        };
        return minutes is { } wait ? BuildingStateLastUpdateTime.AddMinutes(wait) : null;
    }

    protected void InitializeProperties(int templateId, Occupation occupation, OccupationFlags flags, List<TargetOnMeData> targetOnMe)
    {
        TemplateId = templateId;
        Row = OccupiedBuildingRow.Find(FieldObjectType, templateId);
        OccupationFlags = flags;
        _occupation = occupation;
        UpdateAllianceId(occupation.AllianceId);
        RefreshTerritoryInfo();
        UpdateTargetOnMeData(targetOnMe);
    }

    protected void UpdateOccupantProperties(Occupation occupation)
    {
        _occupation = occupation;
        UpdateAllianceId(occupation.AllianceId);
        RefreshTerritoryInfo();
        OnUpdatedOccupiedBuilding.Raise(this);
        RaiseRelationShipChanged();
    }

    /// <summary>
    /// Whether the component that draws the building should exist now. The building is large, so the component is created while the
    /// building is still up to a screen's width outside the screen.
    /// </summary>
    public override bool NeedToSpawn() =>
        FieldGame.Current.CanSpawn(FieldObjectDataType)
        && CameraManager.Instance.OccupieBuildingCulling(new Vector3(Position, 0))
        && !IsHiddenByFog();

    protected override ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    public override bool IsMultiSelectTarget() => true;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    public override bool IsWarFrenzyBuffRequired() =>
        BuildingState == EOccupiedBuildingState.Opened && this.IsOpponentOrEnemy() && this.IsOccupiedAlliance();

    public override IInputProcessable OnSelect2(Vector2 screenPosition) => OpenPanel("UIFieldObjectOccupiedBuildingLayerPopup");

    public override Refusal? GetAttackRefusal(bool isRally) => OccupiedBuildingExtentions.GetAttackRefusal(this, isRally);
}
