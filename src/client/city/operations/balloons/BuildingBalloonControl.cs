namespace Verdanth;

/// <summary>
/// Watches one building for something that the player can collect, such as goods or trained soldiers, and collects it at a touch.
/// `BuildingBalloonManager` keeps one for each building that can have something ready.
/// </summary>
public abstract class BuildingBalloonControl(Building building)
{
    public enum EState
    {
        None,
        Normal,
        Full,
        Hide,
    }

    private bool _touched;

    public EState State { get; private set; }
    public bool IsShown => State is EState.Normal or EState.Full;
    public Building Building => building;
    public ObjectIdType BuildingObjectId { get; } = building.ObjectId;
    public EBuildingType BuildingType { get; } = building.BuildingType;

    /// <summary>Whether enough can be collected from the building to show a balloon above it.</summary>
    public virtual bool NeedToShowBalloon() => false;

    /// <summary>Whether the building is full, and adds nothing until the player has emptied it.</summary>
    public virtual bool NeedToShowBalloonFull() => false;

    /// <summary>Returns the address of a picture of what can be collected; null for none.</summary>
    public abstract string? GetIconPath();

    /// <summary>Collects what the building has ready; false when there is nothing.</summary>
    protected virtual bool Take() => false;

    /// <summary>Updates the balloon's state. Balloons are hidden while the camera is far from the city.</summary>
    public void CheckBalloon()
    {
        _touched = false;
        var state = LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) switch
        {
            true when NeedToShowBalloonFull() => EState.Full,
            true when NeedToShowBalloon() => EState.Normal,
            _ => EState.Hide,
        };
        if (state == State)
            return;
        State = state;
        BuildingBalloonManager.Instance.OnBuildingBalloonControlStateChanged.OnNext(this);
    }

    /// <summary>Collects what the building has ready. Further touches are ignored until the next `CheckBalloon`.</summary>
    public bool OnTouchBalloon()
    {
        if (_touched || !NeedToShowBalloonFull() && !NeedToShowBalloon() || !Take())
            return false;
        FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
        _touched = true;
        return true;
    }
}

/// <summary>Watches a field, mill or mine for what it has produced.</summary>
public sealed class ResourceCollectorBalloonControl(Building building, ECurrencyType resourceType) : BuildingBalloonControl(building)
{
    private bool _forceShow;

    public ECurrencyType ResourceType => resourceType;

    public override string GetIconPath() => $"icons/{DataCenter.DataContext.Tables.Currency.GetCurrencyDataNode(resourceType)?.Icon}";

    /// <summary>When the building was last emptied; `MaxValue` until the server has told.</summary>
    public DateTime StartTime { get; set; } = DateTime.MaxValue;

    /// <summary>When the building will be full; `MaxValue` until the server has told.</summary>
    public DateTime EndTime { get; set; } = DateTime.MaxValue;

    /// <summary>Shows the building as full for the tutorial, whatever is in it.</summary>
    public void SetForceShow(bool show)
    {
        _forceShow = show;
        CheckBalloon();
    }

    public override bool NeedToShowBalloon()
    {
        var part = EGeneralSetting.BalloonButtonSetRatio.GetNodeValue() * 0.01f;
        return !Building.IsTemporaryBuilding && (EndTime - StartTime).TotalSeconds * part < (TimeUtil.Now - StartTime).TotalSeconds;
    }

    public override bool NeedToShowBalloonFull() => _forceShow || !Building.IsTemporaryBuilding && EndTime <= TimeUtil.Now;

    protected override bool Take()
    {
        BuildingBalloonManager.Instance.CollectByType(resourceType).Forget();
        return true;
    }
}
