using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Whether the player's alliance holds the citadel that the kingdoms fight for. On the map the citadel itself says so; in the city, where it
/// is not seen, it is known from the alliance's list and from the server's announcements.
/// </summary>
public sealed class CitadelManager : VanillaSingleton<CitadelManager>
{
    public Signal OnChanged { get; } = new();

    public bool IsOurs
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            OnChanged.Raise();
        }
    }

    public override void Start()
    {
        FieldObjectContextManager.Instance.AddSpawnedListener(TakeObject).EndWith(Disposables);
        FieldObjectContextManager.Instance.OnUpdated.Listen(Disposables, change => TakeObject(change.Object));
    }

    /// <summary>Asks what the alliance holds. Without an answer all stays as it was.</summary>
    public void Ask() =>
        Disposables.Run(async token =>
        {
            if (await AllianceManager.Instance.RequestOccupiedBuildingList().WaitAsync(token) is { } worlds)
                IsOurs = worlds.Exists(static world =>
                    world.occupiedBuildings.Exists(static one => one.type == EFieldObjectType.LokiSanctuary)
                );
        });

    /// <summary>The server has announced who has taken a place.</summary>
    public void TakeConquest(EFieldObjectType type, string allianceName)
    {
        if (type == EFieldObjectType.LokiSanctuary)
            IsOurs = AllianceManager.Instance.IsJoined && AllianceManager.Instance.Info.Name == allianceName;
    }

    private void TakeObject(FieldObjectCommon one)
    {
        if (one is FieldObjectLokiSanctuary)
            IsOurs = one.IsAlly();
    }
}
