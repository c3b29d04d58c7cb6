using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Whether something waits over a building to be taken, and what a touch then does. One for each building and purpose;
/// `BuildingBalloonManager` keeps them.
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

    /// <summary>It is worth taking.</summary>
    public virtual bool NeedToShowBalloon() => false;

    /// <summary>There will be no more until it is taken.</summary>
    public virtual bool NeedToShowBalloonFull() => false;

    /// <summary>The picture of what waits.</summary>
    public abstract string? GetIconPath();

    /// <summary>What a touch takes; false when there is nothing.</summary>
    protected virtual bool Take() => false;

    /// <summary>Nothing waits outside the close views of the city.</summary>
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

    /// <summary>Takes one touch between two checks.</summary>
    public bool OnTouchBalloon()
    {
        if (_touched || !NeedToShowBalloonFull() && !NeedToShowBalloon() || !Take())
            return false;
        FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
        _touched = true;
        return true;
    }
}

/// <summary>What fields, mills and mines have given.</summary>
public sealed class ResourceCollectorBalloonControl(Building building, ECurrencyType resourceType) : BuildingBalloonControl(building)
{
    private bool _forceShow;

    public ECurrencyType ResourceType => resourceType;

    public override string GetIconPath() => $"icons/{DataCenter.DataContext.Tables.Currency.GetCurrencyDataNode(resourceType)?.Icon}";

    /// <summary>When it was last emptied, and when it will be full. Far away until the server has told.</summary>
    public DateTime StartTime { get; set; } = DateTime.MaxValue;
    public DateTime EndTime { get; set; } = DateTime.MaxValue;

    /// <summary>The tutorial shows it full, whatever is in it.</summary>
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
