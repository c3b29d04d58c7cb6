using System.Numerics;
using R3;
using Verdanth;

namespace ClientNetwork;

/// <summary>Knows which world the player looks at, and leads to another world and back home.</summary>
public sealed class SocialServerManager : VanillaSingleton<SocialServerManager>
{
    public enum ESocialState
    {
        /// <summary>The player is at home.</summary>
        World,

        /// <summary>The player visits another world.</summary>
        Visit,
    }

    private readonly SortedDictionary<int, SocialServerInfo> _serverList = [];
    private int _lastReceivedServerListRevision;

    /// <summary>Whether the player is on a visit. Only the return home ends a visit, and then the whole game begins again.</summary>
    public ESocialState SocialState { get; private set; }

    public ServerInfo CurrentWorldInfo { get; } = new();

    public ReactiveProperty<int> CurrentWorldId { get; } = new(0);

    /// <summary>The kingdoms that `UpdateServerList` has received, each a server of its own.</summary>
    public IReadOnlyCollection<SocialServerInfo> ServerList => _serverList.Values;

    public bool InOrginServer => MyCharacterContextManager.Instance.IsMyServerOriginId(CurrentWorldInfo.Id);

    private static NetworkGame Game => NetworkRun.Current.Game;

    public void SetServerInfo(SC_SERVER_INFO message)
    {
        CurrentWorldInfo.SetData(message);
        CurrentWorldId.Value = message.id;
    }

    /// <summary>Asks the server for kingdoms that are new since the last call. Returns true when any kingdom is known.</summary>
    public async Task<bool> UpdateServerList()
    {
        if (
            await NetworkManager.Instance.Send<UC_KINGDOM_SUMMARY_LIST>(
                new CU_KINGDOM_SUMMARY_LIST { lastReceiveRevision = _lastReceivedServerListRevision }
            ) is
            { } news
        )
        {
            _lastReceivedServerListRevision = news.revision;
            foreach (var kingdom in news.data)
            {
                if (!_serverList.TryGetValue(kingdom.serverId, out var known))
                    _serverList[kingdom.serverId] = known = new(kingdom.serverId);
                known.OpenTime = kingdom.openTime;
            }
        }
        return _serverList.Count > 0;
    }

    /// <summary>Visits another world, at the given position or where visits begin.</summary>
    public void StartVisitServer(int worldId, Vector2? pos = null) => Visit(worldId, pos).Forget();

    public void StartVisitServer(string ip, ushort port, Vector2? pos = null) => Visit(ip, port, pos).Forget();

    /// <summary>Ends a visit. The game begins again at home, at the given position or the player's city.</summary>
    public void ReturnWorld(Vector2? pos = null, string? toastId = null) => Game.ReturnHome(pos, 0, toastId);

    public void ReturnWorld(long objectId) => Game.ReturnHome(null, objectId, null);

    /// <summary>Returns the position, or for null the one where visits begin.</summary>
    public static Vector2? GetDefaultOrPos(Vector2? pos) => pos ?? WorldVisitSetting.Instance.WorldVisitDefaultPos;

    private async Task Visit(int worldId, Vector2? pos)
    {
        if (worldId == CurrentWorldId.Value)
            return;
        if (MyCharacterContextManager.Instance.IsMyServerId(worldId))
        {
            ReturnWorld(GetDefaultOrPos(pos));
            return;
        }
        var network = NetworkManager.Instance;
        if (
            await network.Send<UC_KINGDOM_DETAIL>(new CU_KINGDOM_DETAIL { serverId = worldId }) is not { result: EResultCS.Success } kingdom
        )
            return;
        if (!kingdom.fogAllClear)
        {
            Game.ShowToast("FailedDifferentWorldVisitNotFogAllRemove");
            return;
        }
        if (
            await network.Send<UC_SOCIAL_SERVER_ACCESS_INFO>(new CU_SOCIAL_SERVER_ACCESS_INFO { serverId = worldId }) is
            { result: EResultCS.Success } address
        )
            await Visit(address.socialPublicIp, address.socialListenPort, pos);
    }

    private async Task Visit(string ip, ushort port, Vector2? pos)
    {
        SocialState = ESocialState.Visit;
        var network = NetworkManager.Instance;
        using (Game.CoverScreen("The way to another world."))
        {
            network.Disconnect(EConnector.Social);
            TimeSliceController.Instance.Clear();
            network.CheckSessions();
            Game.ClearWorld();
            var result = await network.ConnectSocialOnly(ip, port, SocialConnector.ELoginMode.Guest);
            if (!result.Success || !Game.IsInGame)
            {
                ReturnWorld(toastId: "ServerError_FailedServerNotResponse");
                return;
            }
            await Game.ShowVisitedWorld();
        }
        await Game.LookAtVisitedWorld(pos);
    }
}
