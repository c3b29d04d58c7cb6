using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// The cities that are shown: the player's own, and which cells are taken in each. The way to any building of the player's city.
/// </summary>
public sealed partial class VillageManager : ComponentSingleton<VillageManager>
{
    // What these leave open stays: they come and go over the game.
    private static readonly string[] PopupsThatKeepSelection = ["UISimpleExitPopup", "UINoServerResponsePopup"];

    private const string FirstPictures = "buildings-Greece-1/Pub-1 buildings-Greece-1/Temple-1 buildings-Greece-1/House-1";

    private readonly Dictionary<long, CityCells> _cells = [];
    private readonly Lifetime _myVillageUse = new();
    private SceneObject? _villages;
    private Asset<Sprite>[] _expectedPictures = [];

    /// <summary>Holds cities, and what plays in them for a moment.</summary>
    public SceneObject? EffectsRoot => _villages.OrNull();

    /// <summary>Null until the server has told of the city.</summary>
    public Village? MyVillage { get; private set; }

    /// <summary>Everything stands in the player's city.</summary>
    public Subject<Unit> OnCompleteMyVillageInitilizedObservable { get; } = new();

    /// <summary>The camera has come to the city after the login. This holds for a city that is built anew later, too.</summary>
    public bool HasCameraArrived { get; private set; }

    /// <summary>
    /// The city's age may be new. It is shown as soon as the player looks at the city from the main screen, and has nothing open or in hand.
    /// </summary>
    public bool PrepareEffectRender { get; private set; }

    public bool MyVillageInitialized => MyVillage.OrNull()?.IsInitialize ?? false;
    public Vector3 MyVillagePosition => MyVillage.OrNull()?.Owner.Position ?? default;
    public BuildingTiler? Tiler => MyVillage.OrNull()?.Tiler;

    public static LatestVillageData MyVillageData => VillageContextManager.Instance.MyVillageData;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    // This device has not shown it yet.
    private static bool IsAgeNew =>
        MyVillageData.LatestAge.Value is var age
        && age != EAge.AGE1
        && OrvekPlayerPrefs.GetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, -1) != (int)age;

    protected override void OnCreated()
    {
        base.OnCreated();
        Me.OnMyTempleInitialized.Listen(Life, OnMyTempleInitialized);
        Me.OnMyTempleLevelUpUpdated.Listen(Life, before => MarkOpenedDecorations(before, Me.MyCityData!.TempleLevel));
        OnCompleteMyVillageInitilizedObservable.Subscribe(
            Life,
            _ =>
            {
                // The age in which a device first meets the city is no news. A city whose world was lost may be in an earlier one than before.
                var seen = OrvekPlayerPrefs.GetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, -1);
                var age = (int)MyVillageData.LatestAge.Value;
                if (seen < 0 || seen > age)
                    OrvekPlayerPrefs.SetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, age);
                PrepareEffectRender = true;
                ContentsManager.Instance.UnlockContent(EContentsType.Chronicle);
            }
        );
        var ui = UIManager.Instance;
        ui.OnLayerPopupOpenSubject.Subscribe(Life, _ => LetGo());
        ui.OnPopupOpenSubject.Subscribe(
            Life,
            popup =>
            {
                if (!PopupsThatKeepSelection.Contains(popup.PopupNode?.Id))
                    LetGo();
            }
        );

        // What is being placed stays in hand.
        void LetGo()
        {
            FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
            MyVillageUnselect();
        }
    }

    /// <summary>
    /// Painting a city's buildings takes a second. It can go on while the player logs in: the city is likely to look as it did last time.
    /// </summary>
    public void ExpectPictures()
    {
        if (_expectedPictures.Length > 0)
            return;
        var pictures = OrvekPlayerPrefs.GetStringGlobal(OrvekPlayerPrefsKey.CityLook, FirstPictures);
        _expectedPictures = Array.ConvertAll(pictures.Split(' '), one => Assets.Load<Sprite>(one).EndWith(Life));
    }

    /// <summary>The player's city has its own pictures now; the next start expects the same.</summary>
    internal void KeepPictures(string[] pictures)
    {
        OrvekPlayerPrefs.SetStringGlobal(OrvekPlayerPrefsKey.CityLook, string.Join(' ', pictures));
        foreach (var expected in _expectedPictures)
            expected.Dispose();
        _expectedPictures = [];
    }

    protected override void OnFrame()
    {
        if (!PrepareEffectRender || !MyVillageInitialized || !CameraManager.Instance.IsCurrentViewCityMine)
            return;
        if (UISceneManager.Instance is not { IsSceneChanging: false, CurrentUIScene: UIHUD })
            return;
        if (IsAgeNew && (!QuietMoment.IsScreenFree || QuietMoment.IsCityThreatened || Tiler!.IsTemporaryConstructionMode))
            return;
        PrepareEffectRender = false;
        CheckAndRunAgePromoteEffectRender();
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        foreach (var neighbour in _neighbours.Values)
            neighbour.Use.Dispose();
        _otherCitiesWatch.Dispose();
        _myVillageUse.Dispose();
        _villages.OrNull()?.DestroyNow();
    }

    // --- What the server tells

    /// <summary>Every building of the player's city. A later message builds the city anew, unless its temple is of a level that there is not.</summary>
    public void OnSC_INIT_BUILDING_DATA(SC_INIT_BUILDING_DATA message)
    {
        if (!HasGrid)
            return;
        var buildings = WithoutDecorations(message.buildings);
        if (HasImpossibleTemple(buildings))
            return;
        VillageContextManager.Instance.InitializeMyVillageData(buildings, Me.CurrentCivilizationType);
        _cells.Remove(Me.CharacterId);
        Occupy(Me.CharacterId, buildings);
        foreach (var (_, index) in MyDecorations.Layout())
            CellsOf(Me.CharacterId).PutDecoration(MyDecorations.GetData(index)!.GroundOf(index));
        DestroyMyVillage();
        MyVillage = InitVillage(new Vector3(Me.CityPosition, 0), ERelationship.Me, Me.CharacterId, "");
        if (MyVillage is null)
            return;
        MyVillageData.OnBuildingAddedObservable.Subscribe(_myVillageUse, MyVillage.OnAddMyBuildingData);
        Me.OnMyCityPositionChanged.Listen(
            _myVillageUse,
            place =>
            {
                // A teleport moves the city when it arrives.
                if (!FieldObjectConstructionManager.Instance.IsMyCityTeleporting)
                    MyVillage.MoveTo(new Vector3(place, 0));
            }
        );
        MyVillageData.LatestAge.Subscribe(
            _myVillageUse,
            age =>
            {
                Me.AgeReactive.Value = age;
                PrepareEffectRender = true;
            }
        );
        MyVillageData.OnVillageDataInitializeObservable.OnNext(MyVillageData);
        MyVillage.OnInitializeVillageData(MyVillageData);
        var platform = BWKelvarManager.Instance;
        platform.ShowPromotion(
            platform.LoginType == BWKelvarManager.GuestLogin
                ? BWKelvarManager.EBannerID.guestenterlobby
                : BWKelvarManager.EBannerID.enterlobby
        );
    }

    public void OnSC_CHANGE_BUILDING_DATA(SC_CHANGE_BUILDING_DATA message)
    {
        if (!HasGrid)
            return;
        Occupy(Me.CharacterId, message.added);
        Occupy(
            Me.CharacterId,
            message.updated.Where(static update => update.reason == EBuildingUpdateReason.Move).Select(static update => update.data)
        );
        // Wherever a view stands by now: the answer to whoever moved it may be lost.
        foreach (var update in message.updated)
            if (
                update.reason == EBuildingUpdateReason.Move
                && GetMyBuilding(update.data.objectId) is { IsInvisible: false } moved
                && new GridPosition(update.data.x, update.data.y, moved.Size) is { IsOnGrid: true } place
            )
                Tiler!.Settle(moved, place);
        foreach (var id in message.deleted)
            CellsOf(Me.CharacterId).RemoveBuilding(id.objectId);

        MyVillageData.AddFromNetworkMessage(message.added);
        MyVillageData.UpdateFromNetworkMessage(message.updated);
        foreach (var id in message.deleted)
        {
            var isTornDown = GetMyBuilding(id)?.BuildingCategory == EBuildingCategory.Interior;
            Tiler?.DestroyBuilding(id);
            if (isTornDown)
                UIToastManager.Instance.ShowToast("SuccessBuildingDestroy");
        }
        MyVillageData.DeleteFromNetworkMessage(message.deleted);
    }

    // --- Views

    /// <summary>The login is over, and the camera stands at the city.</summary>
    public void OnCameraArrived()
    {
        HasCameraArrived = true;
        ShowNotificationPopupOnLogin();
        WatchOtherCities();
    }

    // What became of the city while the player was away.
    private static void ShowNotificationPopupOnLogin()
    {
        var notice = Me.NotificationOnLogin switch
        {
            ECityNotificationType.TeleportByBurnDown => "UIAutoTeleportNoticePopup",
            ECityNotificationType.SpawnByUnloadCharacter => "UIUserReturnNoticePopup",
            _ => null,
        };
        Me.NotificationOnLogin = ECityNotificationType.None;
        if (notice is not null && !ForcedTutorialManager.IsLeading)
            UIManager.Instance.OpenNoticePopup(notice);
    }

    /// <summary>Shows how the city takes on its age, once an age on this device.</summary>
    public void CheckAndRunAgePromoteEffectRender()
    {
        if (!MyVillageInitialized || !IsAgeNew)
            return;
        OrvekPlayerPrefs.SetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, (int)MyVillageData.LatestAge.Value);
        TutorialManager.Instance.StopTutorial();
        Tiler!.StartAgeChange().Forget();
    }

    /// <summary>Null when there is no template.</summary>
    private Village? InitVillage(Vector3 position, ERelationship relationship, long characterId, string ownerName)
    {
        if (!_villages.IsAlive())
        {
            _villages = new SceneObject("Villages");
            _villages.MakePersistent();
        }
        var village = Assets.Get<Template>(VillageResource.Instance.VillageTemplate.Address).EndWith(Life).Value?.Make<Village>(_villages);
        village?.Initialize(position, relationship, characterId, ownerName);
        return village;
    }

    public void DestroyMyVillage()
    {
        LeaveOtherCities();
        _myVillageUse.Clear();
        MyVillage.OrNull()?.Owner.DestroyNow();
        MyVillage = null;
    }

    /// <summary>Shows or hides the player's city on the ground; the map's icon takes its place far out.</summary>
    public void SetActiveMyVillage(bool isActive) => MyVillage.OrNull()?.SetVillageTileActive(isActive);

    public void MyVillageUnselect() => MyVillage.OrNull()?.Unselect();

    // --- Buildings

    public Building? GetMyVillageMainBuilding() => Tiler?.MainBuilding;

    public Building? GetMyBuilding(ObjectIdType id) => Tiler?.GetBuilding(id);

    /// <summary>The first of its kind.</summary>
    public Building? GetMyBuilding(EBuildingType type) => Tiler?.GetBuilding(type);

    public bool HaveMyBuilding(EBuildingType type) => GetMyBuilding(type) is not null;

    // --- Cells

    /// <summary>The taken cells of a character's city.</summary>
    public CityCells CellsOf(long characterId) =>
        _cells.TryGetValue(characterId, out var cells) ? cells : _cells[characterId] = new CityCells();

    /// <summary>A building's square lies wholly on the ground that a city of this age has.</summary>
    public static bool IsInTiler(GridPosition square, EAge age) =>
        LogicalGridPositionData.Instance.GetLogicalGridPositionValue(age)?.Holds(square) ?? false;

    /// <summary>Decorations that are known as buildings.</summary>
    public static bool CheckDeco(int templateId) =>
        DataContext.Tables.BuildingBasic.GetDataNodeByIndex(templateId)?.Category == EBuildingCategory.Interior;

    // Without its settings the game runs, but has no cities.
    private static bool HasGrid => LogicalGridPositionData.IsCreated;

    /// <summary>While they are not, there are none to be seen or moved.</summary>
    public static bool AreDecorationsOpen => DataContext.Tables.ContentsLock.GetDataNode(EContentsKey.Decoration) is not { Lock: true };

    // A city whose temple is of a level that there is not can't be shown.
    private static bool HasImpossibleTemple(List<BuildingData> buildings)
    {
        var temple = buildings.FirstOrDefault(static one => one.templateId == VillageResource.TempleId);
        if (temple is null || DataContext.Tables.BuildingLevel.GetDataNode(EBuildingType.Temple, Math.Max(temple.level, 1)) is not null)
            return false;
        Log.Error($"The city is not shown anew: no temple has level {temple.level}");
        return true;
    }

    private static List<BuildingData> WithoutDecorations(List<BuildingData> buildings) =>
        AreDecorationsOpen ? buildings.FindAll(static one => !CheckDeco(one.templateId)) : buildings;

    private void Occupy(long characterId, IEnumerable<BuildingData> buildings)
    {
        foreach (var one in buildings)
            if (
                DataContext.Tables.BuildingBasic.GetDataNodeByIndex(one.templateId) is { IsMovable: true } row
                && new GridPosition(one.x, one.y, row.Size) is { IsOnGrid: true } square
            )
                CellsOf(characterId).PutBuilding(one.objectId.objectId, square);
    }
}
