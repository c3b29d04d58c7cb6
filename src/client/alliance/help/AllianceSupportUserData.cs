using DataCenter;

namespace Verdanth;

/// <summary>An open request for help with a job, by the player or an ally.</summary>
public sealed class AllianceSupportUserData(AllianceSupportRequestView view)
{
    public long SupportRegisterId => view.supportRegisterId;
    public ObjectIdType JobId => view.jobObjectId;
    public byte UserProfileImageIndex => view.registerCharacterImage;
    public string UserName => view.registerCharacterName;
    public int CurCount => view.currentSupportCount;
    public int MaxCount => view.maxSupportCount;

    /// <summary>True when the request is the player's own.</summary>
    public bool IsRegistered => MyCharacterContextManager.Instance.IsMyCharacter(view.registerCharacterId);

    /// <summary>The job that the player wants help with; null for an ally's request, and once the job has ended.</summary>
    public TimerJob? Job => IsRegistered ? TimeJobManager.Instance.FindTimerJob(JobId) : null;

    public void UpdateData(SC_ALLIANCE_SUPPORT_JOIN_NOTIFY message) =>
        (view.jobType, view.currentSupportCount, view.maxSupportCount) = (
            message.jobType,
            message.currentSupportCount,
            message.maxSupportCount
        );

    public float GetProgressRatio() => MaxCount == 0 ? 0 : (float)CurCount / MaxCount;

    /// <summary>Returns the seconds that helpers have taken off the player's job.</summary>
    public long GetReduceTimeFromJob() => Job?.SupportTimeReduced ?? 0;

    /// <summary>Returns what the job is; empty when no table has it.</summary>
    public string GetDesc()
    {
        var building = DataContext.Tables.BuildingLevel.GetDataNodeByIndex(view.jobParam);
        var research = DataContext.Tables.ResearchLevel.GetDataNodeByIndex(view.jobParam);
        var buildingName = building is null ? null : StringTable.GetBuildingNameString(building.BuildingType.ToString());
        return view.jobType switch
        {
            ETimeJobType.BuildBuilding when building is not null => StringUtil.FormatUI("AllySupportPopup_Text_Build", buildingName),
            ETimeJobType.UpgradeBuilding when building is not null => StringUtil.FormatUI(
                "AllySupportPopup_Text_Upgrade",
                buildingName,
                building.Level
            ),
            ETimeJobType.Research when research is not null => StringUtil.FormatUI(
                "AllySupportPopup_Text_Research",
                StringTable.GetResearchNameString(research.ResearchId),
                research.Level
            ),
            ETimeJobType.Cure => StringUtil.FormatUI("AllySupportPopup_Text_Cure"),
            _ => "",
        };
    }
}
