using System.Numerics;
using OBase.Network;

namespace Verdanth;

/// <summary>
/// Sends the requests that fail if there is no path to the target. The server then sends `SC_FAILED_CALC_PATH`, which doesn't say which
/// request has failed. The message is taken as the answer to the oldest of these requests that is still open. If that request orders a
/// march, the `onFailure` of the last order is called.
/// </summary>
public static class FieldObjectPathUtil
{
    private sealed class Run : RuntimePart
    {
        public Action<SC_FAILED_CALC_PATH>? OnFailure;
        public int PathRequests;
        public int MarchesWaiting;
        public bool IsAwaitingPath;
        public SC_FAILED_CALC_PATH? PathFailure;
    }

    private static Run State => Runtime.Part<Run>();

    /// <summary>
    /// Asks the server for a path. Returns null when there is none, or when another path has been requested meanwhile. The player is told
    /// why there is none.
    /// </summary>
    public static async Task<List<Vector2>?> RequestPath(Vector2 from, Vector2 to, Action<SC_FAILED_CALC_PATH>? onFailure = null)
    {
        var state = State;
        var number = ++state.PathRequests;
        state.MarchesWaiting++;
        try
        {
            while (state.IsAwaitingPath)
                await Wait.Until(() => !state.IsAwaitingPath, GameStarter.CancellationTokenOnGameExit);
        }
        finally
        {
            state.MarchesWaiting--;
        }
        if (number != state.PathRequests)
            return null;
        var reply = await AskForPath(state, from, to);
        if (number != state.PathRequests)
            return null;

        if (state.PathFailure is { } failure)
            (onFailure ?? ShowErrorToastMessage)(failure);
        else if (reply is { result: not EResultCS.Success })
            FieldGame.Current.ShowServerError(reply.result);
        return reply is { result: EResultCS.Success } ? reply.path : null;
    }

    /// <summary>
    /// Asks the server for a path that is only used for an estimate. The request waits while a march needs a path. Returns null if there is
    /// no path; the player is not told.
    /// </summary>
    public static async Task<List<Vector2>?> RequestPathQuietly(Vector2 from, Vector2 to, CancellationToken token)
    {
        var state = State;
        while (!IsFree())
            await Wait.Until(IsFree, token);
        token.ThrowIfCancellationRequested();
        var reply = await AskForPath(state, from, to);
        token.ThrowIfCancellationRequested();
        return reply is { result: EResultCS.Success } ? reply.path : null;

        bool IsFree() => !state.IsAwaitingPath && state.MarchesWaiting == 0;
    }

    private static async Task<SC_MOVE_CALC_PATH?> AskForPath(Run state, Vector2 from, Vector2 to)
    {
        state.IsAwaitingPath = true;
        state.PathFailure = null;
        try
        {
            return await NetworkManager.Instance.Send<SC_MOVE_CALC_PATH>(
                new CS_MOVE_CALC_PATH { objectPosition = from, targetPosition = to },
                handlesErrors: true
            );
        }
        finally
        {
            state.IsAwaitingPath = false;
        }
    }

    /// <summary>
    /// Orders a troop to march. The server answers by sending the troop's new path. With a target id of 0 the troop goes to the position.
    /// </summary>
    public static void RequestMove(
        long troopId,
        long targetObjectId,
        Vector2 targetPosition,
        bool returnOnNPCBattleEnd,
        Action<SC_FAILED_CALC_PATH>? onFailure
    )
    {
        State.OnFailure = onFailure;
        NetworkManager.Instance.SendToServer(
            new CS_TROOP_MOVE
            {
                objectId = troopId,
                targetData = Target(targetObjectId, targetPosition),
                returnOnNPCBattleEnd = returnOnNPCBattleEnd,
            }
        );
    }

    // The requests below return the server's reply, or null when none came. Unless noted otherwise, the caller tells the player of a
    // refusal.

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

    /// <summary>
    /// Asks whether the player's troops may gather at the point. A request that is made while another is open waits for its turn.
    /// </summary>
    public static Task<SC_TROOP_GATHER?> RequestGather(long targetObjectId, Action<SC_FAILED_CALC_PATH>? onFailure)
    {
        State.OnFailure = onFailure;
        var request = new CS_TROOP_GATHER { targetId = targetObjectId };
        return NetworkManager.Instance.Send<SC_TROOP_GATHER>(request, waitForPrevPacketResponse: true, handlesErrors: true);
    }

    /// <summary>Starts a rally. A refusal is shown by the network code, not by the caller.</summary>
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
        var state = State;
        if (NetworkManager.Instance.NextWithPath is CS_MOVE_CALC_PATH)
        {
            state.PathFailure = message;
            return;
        }
        var onFailure = state.OnFailure;
        state.OnFailure = null;
        onFailure?.Invoke(message);
        TroopManager.Instance.OnOrderRefused();
    }

    public static void ShowErrorToastMessage(SC_FAILED_CALC_PATH message) =>
        FieldGame.Current.ShowServerError(EResultCS.FailedActionNoPass);

    /// <summary>Closes all windows, moves the camera to the closed pass that is in the way, and then tells the player about it.</summary>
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
            // Tells the player nothing, since the player has left the world or the game has ended.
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
        State.OnFailure = onFailure;
        return NetworkManager.Instance.Send<T>(request, handlesErrors: handlesErrors);
    }
}
