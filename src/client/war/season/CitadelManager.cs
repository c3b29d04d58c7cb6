using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Whether the player's alliance holds the citadel, for which the kingdoms fight. On the map the citadel's record tells it. In the city,
/// where that record is not loaded, the alliance's list of buildings and the server's announcements do.
/// </summary>
public sealed class CitadelManager : VanillaSingleton<CitadelManager>
{
    /// <summary>The citadel's position; null on a map without a citadel.</summary>
    public static Vector2? Position =>
        FieldMapResource.GetStaticSpotGroupNode(EFieldObjectType.LokiSanctuary)?.SpotDataList.FirstOrDefault() is { Position: var place }
            ? new Vector2(place.X, place.Y)
            : null;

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
        AllianceManager.Instance.OnMyAllianceIdChanged.Listen(Disposables, _ => AskInWar());
    }

    /// <summary>
    /// In the war of kingdoms, asks the server which buildings the alliance holds. Without an answer, nothing changes.
    /// </summary>
    public void AskInWar()
    {
        // During a login no request may be sent yet: at its end this is called again.
        if (!MyCharacterContextManager.Instance.InSvSServer() || !GameManager.Instance.IsEndLogin)
            return;
        Disposables.Run(async token =>
        {
            if (await AllianceManager.Instance.RequestOccupiedBuildingList().WaitAsync(token) is { } worlds)
                IsOurs = worlds.Exists(static world =>
                    world.occupiedBuildings.Exists(static one => one.type == EFieldObjectType.LokiSanctuary)
                );
        });
    }

    /// <summary>Takes the server's announcement that an alliance has conquered a building.</summary>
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
