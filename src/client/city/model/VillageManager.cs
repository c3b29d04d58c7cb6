using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Holds the cities that are shown with their buildings, and which cells are taken in each. Gives access to the buildings of the player's
/// own city.
/// </summary>
public sealed partial class VillageManager : ComponentSingleton<VillageManager>
{
    // Popups that can open at any time. A selected building stays selected when one of them opens.
    private static readonly string[] PopupsThatKeepSelection = ["UISimpleExitPopup", "UINoServerResponsePopup"];

    // What to load ahead when this device has not stored the look of a city yet: the pictures of a new city.
    private const string FirstPictures = "buildings-Greece-1/Pub-1 buildings-Greece-1/Temple-1 buildings-Greece-1/House-1";

    private readonly Dictionary<long, CityCells> _cells = [];
    private readonly Lifetime _myVillageUse = new();
    private SceneObject? _villages;
    private Asset<Sprite>[] _expectedPictures = [];

    /// <summary>Parent of all cities and of the short effects that play in them.</summary>
    public SceneObject? EffectsRoot => _villages.OrNull();

    /// <summary>The player's own city; null until the server has sent its buildings.</summary>
    public Village? MyVillage { get; private set; }

    /// <summary>Raised when the view of the player's city has all its buildings.</summary>
    public Subject<Unit> OnCompleteMyVillageInitilizedObservable { get; } = new();

    /// <summary>Whether the camera has come to the city after the login. Stays true when the city's view is replaced.</summary>
    public bool HasCameraArrived { get; private set; }

    /// <summary>
    /// True when the city's age may be new, so that the change to it must still be shown. The change is shown as soon as the player looks
    /// at the city from the main screen, with nothing open or being placed, and no enemy attacks the city or is on the way.
    /// </summary>
    public bool PrepareEffectRender { get; private set; }

    public bool MyVillageInitialized => MyVillage.OrNull()?.IsInitialize ?? false;
    public Vector3 MyVillagePosition => MyVillage.OrNull()?.Owner.Position ?? default;
    public BuildingTiler? Tiler => MyVillage.OrNull()?.Tiler;

    public static LatestVillageData MyVillageData => VillageContextManager.Instance.MyVillageData;

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    // Whether this device has not yet shown the change to the city's age.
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
                // Stores the city's age without showing a change to it in two cases: on a device's first login, and when the stored age is
                // later than the city's, since the server lost its data and the player began a new city.
                var seen = OrvekPlayerPrefs.GetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, -1);
                var age = (int)MyVillageData.LatestAge.Value;
                if (seen < 0 || seen > age)
                    OrvekPlayerPrefs.SetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, age);
                PrepareEffectRender = true;
                ContentsManager.Instance.UnlockContent(EContentsType.Chronicle);
            }
        );
        var ui = UIManager.Instance;
        ui.OnLayerPopupOpenSubject.Subscribe(Life, _ => UnselectBuilding());
        ui.OnPopupOpenSubject.Subscribe(
            Life,
            popup =>
            {
                if (!PopupsThatKeepSelection.Contains(popup.PopupNode?.Id))
                    UnselectBuilding();
            }
        );

        // Unselects the selected building. One that is still being placed stays selected.
        void UnselectBuilding()
        {
            FieldObjectTouchManager.Instance.UnSelectVillageBuilding();
            MyVillageUnselect();
        }
    }

    /// <summary>
    /// Loads the buildings' pictures while the player logs in, since it takes a second to paint them. The city is likely to look as it did
    /// last time.
    /// </summary>
    public void ExpectPictures()
    {
        if (_expectedPictures.Length > 0)
            return;
        var pictures = OrvekPlayerPrefs.GetStringGlobal(OrvekPlayerPrefsKey.CityLook, FirstPictures);
        _expectedPictures = Array.ConvertAll(pictures.Split(' '), one => Assets.Load<Sprite>(one).EndWith(Life));
    }

    /// <summary>
    /// Stores which pictures the player's city uses, so that the next start loads them ahead. Releases those loaded ahead at this start,
    /// since the city holds its own by now.
    /// </summary>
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
        foreach (var entry in _otherCities.Values)
            entry.Use.Dispose();
        _otherCitiesWatch.Dispose();
        _myVillageUse.Dispose();
        _villages.OrNull()?.DestroyNow();
    }

    // --- Messages from the server

    /// <summary>
    /// Receives every building of the player's city, and makes the city's view anew. Ignores a city whose temple has an unknown level.
    /// </summary>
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
                // A teleporting city is moved when its teleport ends.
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
        // Moves the views too, since the reply to the request that moved a building may have been lost.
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

    /// <summary>Called when the login is over and the camera has come to the city.</summary>
    public void OnCameraArrived()
    {
        HasCameraArrived = true;
        ShowNotificationPopupOnLogin();
        WatchOtherCities();
    }

    // Tells the player what happened to the city during an absence.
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

    /// <summary>Shows how the city takes on the look of its age, once for each age on this device.</summary>
    public void CheckAndRunAgePromoteEffectRender()
    {
        if (!MyVillageInitialized || !IsAgeNew)
            return;
        OrvekPlayerPrefs.SetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, (int)MyVillageData.LatestAge.Value);
        TutorialManager.Instance.StopTutorial();
        Tiler!.StartAgeChange().Forget();
    }

    // Makes the view of a city; null when its template is missing.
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

    /// <summary>Shows or hides the player's city. It is hidden when the camera is so far away that the map shows an icon instead.</summary>
    public void SetActiveMyVillage(bool isActive) => MyVillage.OrNull()?.SetVillageTileActive(isActive);

    public void MyVillageUnselect() => MyVillage.OrNull()?.Unselect();

    // --- Buildings

    public Building? GetMyVillageMainBuilding() => Tiler?.MainBuilding;

    public Building? GetMyBuilding(ObjectIdType id) => Tiler?.GetBuilding(id);

    /// <summary>Returns the first building of this kind.</summary>
    public Building? GetMyBuilding(EBuildingType type) => Tiler?.GetBuilding(type);

    public bool HaveMyBuilding(EBuildingType type) => GetMyBuilding(type) is not null;

    // --- Cells

    /// <summary>Returns which cells are taken in a character's city.</summary>
    public CityCells CellsOf(long characterId) =>
        _cells.TryGetValue(characterId, out var cells) ? cells : _cells[characterId] = new CityCells();

    /// <summary>Whether the square lies wholly on the ground that a city has in this age.</summary>
    public static bool IsInTiler(GridPosition square, EAge age) =>
        LogicalGridPositionData.Instance.GetLogicalGridPositionValue(age)?.Holds(square) ?? false;

    /// <summary>Whether a template id from the server's list of buildings is that of a decoration.</summary>
    public static bool CheckDeco(int templateId) =>
        DataContext.Tables.BuildingBasic.GetDataNodeByIndex(templateId)?.Category == EBuildingCategory.Interior;

    // Whether the grid's settings are loaded. Without them the game runs, but shows no cities.
    private static bool HasGrid => LogicalGridPositionData.IsCreated;

    /// <summary>Whether the game has decorations. If not, none are shown or can be moved.</summary>
    public static bool AreDecorationsOpen => DataContext.Tables.ContentsLock.GetDataNode(EContentsKey.Decoration) is not { Lock: true };

    // Whether the city's temple has a level that does not exist. Such a city cannot be shown.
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
