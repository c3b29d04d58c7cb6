/*
 * Carries out the "#" commands, which `CheatCommandExecuter` finds here by reflection. The first
 * word of a line must equal a method's name, including case, and the other words are converted to
 * its parameter types in order. Renaming a method therefore renames the command, an overload would
 * make the lookup ambiguous, and a default value wouldn't let a user leave out a word. Most
 * methods just pass their values on to the manager concerned, and some report the result by toast
 * or log.
 */
using System.Globalization;
using System.Numerics;

namespace Verdanth;

/// <summary>The commands that run on the client. Every public method is one, under its name and with its parameters.</summary>
public static class CheatCommand
{
    /// <summary>
    /// Used when `VisitOtherServer` gets port 0. The port can't be left out of the line, since the
    /// number of words must match.
    /// </summary>
    private const ushort DefaultVisitPort = 16667;
    /// <summary>
    /// Also the limit below which `NewDay` leaves the client's clock alone.
    /// </summary>
    private static readonly TimeSpan LeftBeforeMidnight = TimeSpan.FromSeconds(3);

    // --- Window and sound

    public static void TargetFrame(int frame)
    {
        Screen.FrameRate = frame;
        // Logs the value read back from `Screen`, not the argument.
        Log.Error("TargetFrameRate : " + Screen.FrameRate);
    }

    public static void VSyncChange(int vSyncCount)
    {
        // Values outside 0 to 4 move to the nearer end: 9 becomes 4 and -1 becomes 0.
        Screen.VSyncCount = Math.Clamp(vSyncCount, 0, 4);
        Log.Error("Current VSync Count" + Screen.VSyncCount);
    }

    public static void ScreenResolutionRatio(int ratio)
    {
        // The ratio is a percentage. At 1920 by 1080, 50 gives 960 by 540, and 33 gives 633 by
        // 356, as the casts cut off fractions. A ratio above 100 counts as 100, so this command
        // can't enlarge the window.
        Log.Error($"Origin Screen Width : {Screen.Size.X} Height : {Screen.Size.Y}");
        var size = Screen.Size * Math.Clamp(ratio, 0, 100) / 100;
        ScreenResolutionSize((int)size.X, (int)size.Y);
    }

    public static void ScreenResolutionSize(int width, int height)
    {
        // The log shows the size that `Resize` returns, not the one asked for.
        var size = Screen.Resize(width, height);
        Log.Error($"CurWidth : {size.X} CurHeight : {size.Y}");
    }

    /// <summary>
    /// A number outside 0 to 2 becomes the nearer end, so 5 sets 2.
    /// </summary>
    public static void ChangeQuality(int quality) => Options.GraphicQuality = Math.Clamp(quality, 0, 2);

    /// <summary>Sets the volume of all sound, from 0 to 1.</summary>
    public static void SoundVolume(float volume) => Audio.SetDecibels(AudioGroup.Master, 20 * Math.Log10(Math.Clamp(volume, 0.0001f, 1)));

    // --- Log, settings, time and server

    public static void StackTraceLog(string logType, string traceLogType)
    {
        // The words are compared with case. Any word not listed, "Error" among them, stands for
        // the error level.
        var level = logType switch
        {
            "Log" => LogLevel.Info,
            "Warning" => LogLevel.Warning,
            "Exception" => LogLevel.Exception,
            _ => LogLevel.Error,
        };
        // Only "ScriptOnly" and "Full" turn the stack trace on, with the same effect. Every other
        // word turns it off.
        Log.SetStackTrace(level, traceLogType is "ScriptOnly" or "Full");
    }

    /// <summary>
    /// Command lines are read as before after a change, since the executer converts words with the
    /// invariant culture: "0.5" stays one half even where a decimal comma is usual.
    /// </summary>
    public static void ChangeCulture(string culture) => CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(culture);

    /// <summary>
    /// The word must be "true" or "false", in any case. "1" fails the conversion, and the executer
    /// shows its toast about the parameter type.
    /// </summary>
    public static void ToggleTutorial(bool bToggle) => OrvekPlayerPrefs.SetBoolGlobal("PlayTutorial", bToggle);

    /// <summary>
    /// The value must be a single word without commas. The executer splits at spaces and commas, so
    /// "a b" would count as one parameter too many.
    /// </summary>
    public static void SaveUniquePlayerPrefs(string key, string value) => OrvekPlayerPrefs.SetStringUnique(key, value);

    public static void LoadUniquePlayerPrefs(string key) => CheatManager.Toast(OrvekPlayerPrefs.GetStringUnique(key, "None"));

    /// <summary>Moves the server's and the client's clocks to three seconds before midnight, to try out a new day.</summary>
    public static void NewDay()
    {
        // The command's name comes from this method's name, so a rename would also change what the
        // server receives. The client's clock only moves forward: with two seconds left before the
        // reset, it stays as it is.
        NetworkManager.Instance.SendToServer(new CS_CMD { cmd = nameof(NewDay), arg = "" });
        if (TimeUtil.NextDayResetDateTime - TimeUtil.Now > LeftBeforeMidnight)
            TimeUtil.UpdateServerTime(TimeUtil.NextDayResetDateTime - LeftBeforeMidnight);
    }

    public static void VisitOtherServer(string ip, int port) =>
        SocialServerManager.Instance.StartVisitServer(ip, port == 0 ? DefaultVisitPort : (ushort)port);

    // --- Camera and map

    public static void DrawCustomGrid(int x, int y, int offsetx, int offsety) =>
        CheatManager.Instance.Grid.Show(new Vector2(x, y), new Vector2(offsetx, offsety));

    /// <summary>
    /// The two values make up the file name: "#ShowNavMesh 7 50" looks for "50_7.obj".
    /// </summary>
    public static void ShowNavMesh(string regionId, int agentRadius) => NavMeshView.Show(regionId, agentRadius);

    /// <summary>
    /// Sets the nearest and farthest distance at which the camera draws, until the zoom level changes. The last two parameters change
    /// nothing, since the same camera draws the fog.
    /// </summary>
    public static void ChangeCameraNearFar(float mainNear, float mainFar, float fogNear, float fogFar) =>
        CameraManager.Instance.ChangeNearFar(mainNear, mainFar);

    /// <summary>Does nothing: the fog is one flat layer without depth.</summary>
    public static void FogDepthArea(float depthArea) { }

    public static void FieldObjectMarkScale(int Persentage) => CameraManager.Instance.CullingRatio = Persentage;

    /// <summary>Does nothing: there is only one style.</summary>
    public static void CameraCullingStyle() { }

    /// <summary>
    /// This command and the next three call the same method. `ofTroops` tells troops from other
    /// field objects, and `spawned` tells which of the two states the limit is for.
    /// </summary>
    public static void FieldOjbectUpdateCountSpawned(int UpdateLimitCount) =>
        FieldObjectUpdater.Instance.SetUpdateLimit(ofTroops: false, spawned: true, UpdateLimitCount);

    public static void FieldOjbectUpdateCountDeSpawned(int UpdateLimitCount) =>
        FieldObjectUpdater.Instance.SetUpdateLimit(ofTroops: false, spawned: false, UpdateLimitCount);

    public static void TroopUpdateCountSpawned(int UpdateLimitCount) =>
        FieldObjectUpdater.Instance.SetUpdateLimit(ofTroops: true, spawned: true, UpdateLimitCount);

    public static void TroopUpdateCountDeSpawned(int UpdateLimitCount) =>
        FieldObjectUpdater.Instance.SetUpdateLimit(ofTroops: true, spawned: false, UpdateLimitCount);

    /// <summary>
    /// Zero or less becomes 1, so the updater is never told to handle no groups.
    /// </summary>
    public static void DecoUpdateCountSpawned(int UpdateLimitCount) => DecoUpdater.Instance.GroupsInFrame = Math.Max(1, UpdateLimitCount);

    /// <summary>Does nothing: the number that `DecoUpdateCountSpawned` sets is for hidden decorations, too.</summary>
    public static void DecoUpdateCountDeSpawned(int UpdateLimitCount) { }

    /// <summary>Does nothing: `FieldOjbectUpdateCountSpawned` limits memorials, too.</summary>
    public static void MemorialUpdateCountSpawned(int UpdateLimitCount) { }

    /// <summary>Does nothing: `FieldOjbectUpdateCountDeSpawned` limits hidden memorials, too.</summary>
    public static void MemorialUpdateCountDeSpawned(int UpdateLimitCount) { }

    // --- City and troops

    public static void StorageAllDecoRoad()
    {
        // Looks up the decoration data of every table row and takes the last one that is a road
        // with a count above zero. Rows without data fail the pattern. One call returns the pieces
        // of that one kind.
        var decorations = VillageManager.MyDecorations;
        var kinds = DataCenter.DataContext.Tables.Decoration.DataList.Select(row => decorations.GetData(row.TemplateId));
        if (kinds.LastOrDefault(static kind => kind is { IsRoad: true, Count: > 0 }) is not { } road)
        {
            CheatManager.Toast("빌리지 내 길이 없습니다.");
            return;
        }
        // Shown before the request is made, so it doesn't depend on the reply.
        CheatManager.Toast("빌리지 내 길이 보관되었습니다.");
        VillageManager.Instance.Request_DECORATION_RETURN([.. road.Indexs]).Forget();
    }

    public static void TranslateLimitValueSetter(int count, int second)
    {
        // The toast prints this as a time span, so 90 seconds appear as 00:01:30.
        var window = TimeSpan.FromSeconds(second);
        TranslateManager.Instance.SetLimitValue(count, window);
        // Comes after the new values are set, so that the limit's time starts afresh under them.
        TranslateManager.Instance.ResetLimitTime();
        CheatManager.Toast($"번역 횟수, 시간 제한 값이 수정되었습니다. count : {count} , time : {window}");
    }

    public static void ShowNewCommanderScene(int commanderTempleteId)
    {
        // An id without a row does nothing. The scene is given the row's `Id`, not the number
        // typed.
        if (DataCenter.DataContext.Tables.CommanderBasic.GetDataNodeByIndex(commanderTempleteId) is { } row)
            UIPubScene.ShowNewCommanderSceneOnly(row.Id).Forget();
    }

    public static void PubStoneShow(bool left, bool show)
    {
        // Each call sets one side and leaves the other as it was, so changing both takes two
        // calls.
        if (left)
            PubManager.Instance.LeftStoneShow = show;
        else
            PubManager.Instance.RightStoneShow = show;
    }

    public static void StayLeaveDelayTime(float delay)
    {
        // The delay is in milliseconds: 1500 means 1.5 seconds.
        TroopManager.Instance.StayLeaveDelay = TimeSpan.FromMilliseconds(delay);
        CheatManager.Toast($"주둔 해제 딜레이 시간이 변경되었습니다. delay : {delay}milliseconds");
    }

    public static void CheatTutorialClear() => ForcedTutorialManager.Instance.CheatTutorialClear();

    /// <summary>
    /// The caller chooses `objectId`. The commands below that despawn, move or fight name a troop
    /// by such an id.
    /// </summary>
    public static void SpawnTutorialNpcTroop(int npcTemplateId, float spawnPosX, float spawnPosY, long objectId) =>
        ForcedTutorialBattleManager.Instance.SpawnNpcTroop(npcTemplateId, new Vector2(spawnPosX, spawnPosY), objectId);

    public static void SpawnTutorialUserTroop(int soldierTemplateId, long soldierAmount, float spawnPosX, float spawnPosY, long objectId) =>
        ForcedTutorialBattleManager.Instance.SpawnUserTroop(soldierTemplateId, soldierAmount, new Vector2(spawnPosX, spawnPosY), objectId);

    public static void DespawnTutorialTroop(long objectId) => ForcedTutorialBattleManager.Instance.DespawnTroop(objectId);

    public static void TutorialTroopMove(long troopId, long targetTroopId, float movePosX, float movePosY) =>
        ForcedTutorialBattleManager.Instance.MoveTroop(troopId, targetTroopId, movePosX, movePosY);

    public static void TutorialBattle(long fieldObjId1, long fieldObjId2) =>
        ForcedTutorialBattleManager.Instance.Battle(fieldObjId1, fieldObjId2);

    /// <summary>
    /// Builds the message here and hands it straight to the skill manager, so the effect needs no
    /// message from the server. The effect's template id is fixed at 1.
    /// </summary>
    public static void SpawnBattleEffectPosition(int x, int y) =>
        SkillManager.Instance.SC_BATTLE_EFFECT_POSITION(
            new SC_BATTLE_EFFECT_POSITION { battleEffectTId = 1, position = new Vector2(x, y) }
        );

    public static void TroopAnimationDelay(float attackDelay, float moveDelay)
    {
        // Both delays are overwritten in each call. To change only one, pass the other's present
        // value again.
        MathUtil.TroopAttackDelay = attackDelay;
        MathUtil.TroopMoveDelay = moveDelay;
    }
}
