using System.Numerics;
using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth;

/// <summary>
/// Everything that has to do with a march is asked of the server here. Its refusal, that there is no way, names no request: where it is not
/// for the path that is awaited, it is for whoever ordered a march last.
/// </summary>
public static class FieldObjectPathUtil
{
    private sealed class Run : RuntimePart
    {
        public Action<SC_FAILED_CALC_PATH>? OnFailure;
        public int Paths;
        public int MarchesWaiting;
        public bool IsAwaitingPath;
        public SC_FAILED_CALC_PATH? PathFailure;
    }

    private static Run Asked => Runtime.Part<Run>();

    /// <summary>
    /// The path from here to there; null when there is none, or when a newer path was asked for meanwhile. The player is told why.
    /// </summary>
    public static async Task<List<Vector2>?> RequestPath(Vector2 from, Vector2 to, Action<SC_FAILED_CALC_PATH>? onFailure = null)
    {
        var asked = Asked;
        var number = ++asked.Paths;
        asked.MarchesWaiting++;
        try
        {
            while (asked.IsAwaitingPath)
                await Wait.Until(() => !asked.IsAwaitingPath, GameStarter.CancellationTokenOnGameExit);
        }
        finally
        {
            asked.MarchesWaiting--;
        }
        if (number != asked.Paths)
            return null;
        var reply = await AskForPath(asked, from, to);
        if (number != asked.Paths)
            return null;

        if (asked.PathFailure is { } failure)
            (onFailure ?? ShowErrorToastMessage)(failure);
        else if (reply is { result: not EResultCS.Success })
            FieldGame.Current.ShowServerError(reply.result);
        return reply is { result: EResultCS.Success } ? reply.path : null;
    }

    /// <summary>
    /// The path for an estimate; null when there is none. Each gets its own answer, after those for marches, and the player is told nothing.
    /// </summary>
    public static async Task<List<Vector2>?> RequestPathQuietly(Vector2 from, Vector2 to, CancellationToken token)
    {
        var asked = Asked;
        while (!IsFree())
            await Wait.Until(IsFree, token);
        token.ThrowIfCancellationRequested();
        var reply = await AskForPath(asked, from, to);
        token.ThrowIfCancellationRequested();
        return reply is { result: EResultCS.Success } ? reply.path : null;

        bool IsFree() => !asked.IsAwaitingPath && asked.MarchesWaiting == 0;
    }

    private static async Task<SC_MOVE_CALC_PATH?> AskForPath(Run asked, Vector2 from, Vector2 to)
    {
        asked.IsAwaitingPath = true;
        asked.PathFailure = null;
        try
        {
            return await NetworkManager.Instance.Send<SC_MOVE_CALC_PATH>(
                new CS_MOVE_CALC_PATH { objectPosition = from, targetPosition = to },
                handlesErrors: true
            );
        }
        finally
        {
            asked.IsAwaitingPath = false;
        }
    }

    /// <summary>The server answers with the troop's new way. A target id of 0 is a place on the ground.</summary>
    public static void RequestMove(
        long troopId,
        long targetObjectId,
        Vector2 targetPosition,
        bool returnOnNPCBattleEnd,
        Action<SC_FAILED_CALC_PATH>? onFailure
    )
    {
        Asked.OnFailure = onFailure;
        NetworkManager.Instance.SendToServer(
            new CS_TROOP_MOVE
            {
                objectId = troopId,
                targetData = Target(targetObjectId, targetPosition),
                returnOnNPCBattleEnd = returnOnNPCBattleEnd,
            }
        );
    }

    // The others give the server's reply, whose refusal the caller tells the player; null when there was none.

    public static Task<SC_TROOP_MAKE?> RequestTroopMake(
        int commanderTId,
        int subCommanderTId,
        List<SoldierData> soldiers,
        Vector2 targetPosition,
        long targetObjectId,
        bool returnOnNPCBattleEnd,
        Action<SC_FAILED_CALC_PATH>? onFailure
    ) =>
        Ask<SC_TROOP_MAKE>(
            new CS_TROOP_MAKE
            {
                commanderId = commanderTId,
                subCommanderId = subCommanderTId,
                soldierList = soldiers,
                targetData = Target(targetObjectId, targetPosition),
                returnOnNPCBattleEnd = returnOnNPCBattleEnd,
            },
            onFailure
        );

    /// <summary>One that is sent while another is open waits for its turn.</summary>
    public static Task<SC_TROOP_GATHER?> RequestGather(long targetObjectId, Action<SC_FAILED_CALC_PATH>? onFailure)
    {
        Asked.OnFailure = onFailure;
        var request = new CS_TROOP_GATHER { targetId = targetObjectId };
        return NetworkManager.Instance.Send<SC_TROOP_GATHER>(request, waitForPrevPacketResponse: true, handlesErrors: true);
    }

    /// <summary>The ordinary error tells of a refusal.</summary>
    public static Task<SC_RALLY_START?> RequestRallyStart(
        int commanderTId,
        int subCommanderTId,
        List<SoldierData> soldiers,
        long targetObjectId,
        ERallyUnitRecommendFlag unitFlags,
        int readyMinutes,
        Action<SC_FAILED_CALC_PATH>? onFailure
    ) =>
        Ask<SC_RALLY_START>(
            new CS_RALLY_START
            {
                commanderId = commanderTId,
                subCommanderId = subCommanderTId,
                soldierList = soldiers,
                targetObjectId = targetObjectId,
                readyTime = readyMinutes,
                unitRecommendFlag = unitFlags,
            },
            onFailure,
            handlesErrors: false
        );

    public static Task<SC_RALLY_PARTICIPATION?> RequestRallyJoin(
        int commanderTId,
        int subCommanderTId,
        List<SoldierData> soldiers,
        long rallyObjectId,
        Vector2 targetPosition,
        Action<SC_FAILED_CALC_PATH>? onFailure
    ) =>
        Ask<SC_RALLY_PARTICIPATION>(
            new CS_RALLY_PARTICIPATION
            {
                rallyObjectId = rallyObjectId,
                commanderId = commanderTId,
                subCommanderId = subCommanderTId,
                soldierList = soldiers,
                targetPosition = targetPosition,
            },
            onFailure
        );

    public static Task<SC_RALLY_PARTICIPATION_TROOP?> RequestRallyJoin(
        long rallyObjectId,
        Vector2 targetPosition,
        long troopObjectId,
        Action<SC_FAILED_CALC_PATH>? onFailure
    ) =>
        Ask<SC_RALLY_PARTICIPATION_TROOP>(
            new CS_RALLY_PARTICIPATION_TROOP
            {
                rallyObjectId = rallyObjectId,
                troopObjectId = troopObjectId,
                targetPosition = targetPosition,
            },
            onFailure
        );

    public static void OnSC_FAILED_CALC_PATH(SC_FAILED_CALC_PATH message)
    {
        var asked = Asked;
        if (NetworkManager.Instance.NextWithPath is CS_MOVE_CALC_PATH)
        {
            asked.PathFailure = message;
            return;
        }
        var onFailure = asked.OnFailure;
        asked.OnFailure = null;
        onFailure?.Invoke(message);
    }

    public static void ShowErrorToastMessage(SC_FAILED_CALC_PATH message) =>
        FieldGame.Current.ShowServerError(EResultCS.FailedActionNoPass);

    /// <summary>Shows the pass that has to be opened first, then says so.</summary>
    public static async void MoveCameraToClosestPass(SC_FAILED_CALC_PATH message)
    {
        UIManager.Instance.CloseAll();
        try
        {
            await CameraSettingResource.Instance.TryCameraAction(
                CameraActionTargetType.Pass,
                CameraSettingResource.CameraActionAdditionalParam.Create(message.nearestPassPos)
            );
        }
        catch (OperationCanceledException)
        {
            // The player has left the world, or the game has ended.
            return;
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        ShowErrorToastMessage(message);
    }

    private static MoveTargetData Target(long objectId, Vector2 position) => new() { targetObjectId = objectId, targetPosition = position };

    private static Task<T?> Ask<T>(INetworkSerializable request, Action<SC_FAILED_CALC_PATH>? onFailure, bool handlesErrors = true)
        where T : class, INetworkSerializable
    {
        Asked.OnFailure = onFailure;
        return NetworkManager.Instance.Send<T>(request, handlesErrors: handlesErrors);
    }
}
