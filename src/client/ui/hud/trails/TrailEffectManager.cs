using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Carries what the player gains from where it came from to where it is counted. The counter keeps its old amount until then.
/// </summary>
public sealed class TrailEffectManager : ComponentSingleton<TrailEffectManager>
{
    private const double FlightSeconds = 0.65,
        SecondsBetween = 0.035;

    // Points of the canvas: how large the pieces are, and how far they scatter before they set out.
    private const float PieceSize = 30,
        Scatter = 46;

    // An answer of the server may never come.
    private const double LongestLockSeconds = 10;

    private const int MostPieces = 20,
        PowerPieces = 3;

    private readonly List<TrailTarget> _targets = [];
    private readonly Dictionary<ECurrencyType, int> _locks = [];
    private readonly TweenSlot _punch = new();
    private SceneObject? _layer;

    /// <summary>True when the counter of a currency begins to wait, false when it may go on.</summary>
    public Subject<(ECurrencyType Type, bool IsHeld)> OnCurrencyTween { get; } = new();

    public bool IsCurrencyHeld(string typeId) => Enum.TryParse<ECurrencyType>(typeId, out var type) && _locks.ContainsKey(type);

    /// <summary>The counter waits until the answer is disposed: take it before you ask the server for what will fly there.</summary>
    public IDisposable LockCurrencyAmountText(ECurrencyType currencyType)
    {
        // Both kinds of gems are counted in one place.
        if (currencyType == ECurrencyType.Gem_Free)
            currencyType = ECurrencyType.Gem;
        _locks[currencyType] = _locks.GetValueOrDefault(currencyType) + 1;
        if (_locks[currencyType] == 1)
            OnCurrencyTween.OnNext((currencyType, true));
        var isOver = false;
        IDisposable? limit = null;
        limit = Observable.Timer(TimeSpan.FromSeconds(LongestLockSeconds)).Subscribe(Life, _ => Release());
        return Disposable.Create(Release);

        void Release()
        {
            if (isOver)
                return;
            isOver = true;
            limit?.Dispose();
            if (--_locks[currencyType] > 0)
                return;
            _locks.Remove(currencyType);
            OnCurrencyTween.OnNext((currencyType, false));
        }
    }

    /// <summary>A producing building was emptied.</summary>
    public void TrailOnCollect(ObjectIdType buildingObjectId, long amount)
    {
        if (VillageManager.Instance.GetMyBuilding(buildingObjectId) is not { } building)
            return;
        ECurrencyType? type = building.BuildingType switch
        {
            EBuildingType.Orchard => ECurrencyType.Food,
            EBuildingType.LumberMill => ECurrencyType.Wood,
            EBuildingType.Quarry => ECurrencyType.Stone,
            EBuildingType.GoldMining => ECurrencyType.Gold,
            _ => null,
        };
        if (type is { } currency)
            TrailOnCurrency(building.Owner, currency, amount);
    }

    public void TrailOnCurrency(SceneObject from, ECurrencyType currencyType, long amount)
    {
        var pieces = PiecesFor(amount);
        if (pieces == 0 || DataContext.Tables.Currency.GetCurrencyDataNode(currencyType) is not { } row)
            return;
        // A full store takes nothing more.
        if (row.CurrencyMax is { } most && MyCharacterContextManager.Instance.GetResourceAmount(currencyType) + amount > most)
            return;
        var held = LockCurrencyAmountText(currencyType);
        Fly(CurrencyResource.Instance?.GetIcon(row.Icon), from, Find(TrailTarget.KindOf(currencyType)), pieces, held.Dispose);
    }

    public void TrailOnIncreaseCombatPower(SceneObject from, Action? endProc = null) =>
        Fly(CurrencyResource.Instance?.GetIcon("power"), from, Find(ETrailTarget.CombatPower), PowerPieces, endProc);

    public void TrailOnDecoKeep(SceneObject from) =>
        Fly(CurrencyResource.Instance?.GetIcon("statue"), from, Find(ETrailTarget.DecoKeep), PowerPieces, null);

    /// <summary>Any reward goes where its kind is kept; what is kept nowhere shows nothing.</summary>
    public void TrailOnStuffAcquire(SceneObject? from, EStuffType stuffType, int templateId, long amount)
    {
        if (!from.IsAlive())
            return;
        if (stuffType == EStuffType.Currency)
            TrailOnCurrency(from, (ECurrencyType)templateId, amount);
        else if (stuffType is EStuffType.Item or EStuffType.Commander && StuffUtil.GetIdFromTempleteId(stuffType, templateId) is { } id)
            Fly(
                StuffUtil.GetIcon(stuffType, id),
                from,
                Find(stuffType == EStuffType.Item ? ETrailTarget.Inventory : ETrailTarget.Commander),
                1,
                null
            );
    }

    /// <summary>To a place of the caller's own choice.</summary>
    public void TrailOnContentRewardAcquire(Sprite? icon, SceneObject from, SceneObject target, Action? endProc = null) =>
        Fly(icon, from, target, 1, endProc);

    internal void AddTarget(TrailTarget target) => _targets.Add(target);

    internal void RemoveTarget(TrailTarget target) => _targets.Remove(target);

    protected override void OnDestroyed()
    {
        _layer.OrNull()?.DestroyNow();
        base.OnDestroyed();
    }

    /// <summary>More for larger amounts, but never so many that they cost time.</summary>
    public static int PiecesFor(long amount) =>
        (int)
            Math.Min(
                MostPieces,
                amount switch
                {
                    < 1 => 0,
                    <= 1_000 => (amount - 1) / 200 + 1,
                    <= 10_000 => (amount - 1) / 1_000 + 5,
                    _ => (amount - 10_001) / 20_000 + 15,
                }
            );

    // The newest one: that of a popup goes before the main screen's.
    private SceneObject? Find(ETrailTarget kind) =>
        kind == ETrailTarget.None ? null : _targets.FindLast(target => target.Kind == kind && target.Owner.Active)?.Owner;

    // Whatever happens, `landed` is called: with the last piece, or at once when there is nowhere to go.
    private void Fly(Sprite? sprite, SceneObject from, SceneObject? to, int pieces, Action? landed)
    {
        if (to is null || UIManager.Instance is not { } ui)
        {
            landed?.Invoke();
            return;
        }
        _layer ??= MakeLayer(ui);
        var start = _layer.Rect!.FromScreen(PlaceOf(from));
        var end = _layer.Rect.FromScreen(PlaceOf(to));
        for (var i = 0; i < pieces; i++)
        {
            var piece = new SceneObject("Piece", _layer).Add<Picture>();
            (piece.Sprite, piece.KeepShape, piece.IsTarget, piece.Rect.Extra, piece.Rect.Offset) = (
                sprite,
                true,
                false,
                new Vector2(PieceSize),
                start
            );
            var scattered =
                start + (pieces == 1 ? default : new Vector2(Chance.Between(-Scatter, Scatter), Chance.Between(-Scatter, Scatter)));
            var isLast = i == pieces - 1;
            Tween
                .Float(piece.Owner.Life, static () => 0, part => piece.Rect.Offset = Bend(start, scattered, end, part), 1, FlightSeconds)
                .Delay(i * SecondsBetween)
                .Ease(Ease.InOutSine)
                .OnEnd(() =>
                {
                    piece.Owner.Destroy();
                    Punch(to);
                    if (isLast)
                        landed?.Invoke();
                });
        }
    }

    private static Vector2 Bend(Vector2 start, Vector2 over, Vector2 end, float part) =>
        Vector2.Lerp(Vector2.Lerp(start, over, Math.Min(1, part * 3)), end, part * part);

    private void Punch(SceneObject counter)
    {
        if (!counter.IsAlive() || _punch.IsBusy)
            return;
        _punch.Start(() =>
            Tween.Float(counter.Life, static () => 1.15f, scale => counter.LocalScale = new Vector3(scale, scale, 1), 1, 0.2)
        );
    }

    private static Vector2 PlaceOf(SceneObject one) => one.Rect?.OnScreen.Centre ?? Lens.Main?.ToScreen(one.Position) ?? default;

    private static SceneObject MakeLayer(UIManager ui)
    {
        var layer = new SceneObject("Trails", ui.RootCanvas.Owner);
        layer.MakeRect().Fill();
        layer.Add<Canvas>().SortingLayerName = "HUDFloating";
        return layer;
    }
}
