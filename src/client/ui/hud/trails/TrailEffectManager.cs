using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>Lets what the player gains fly from where it came from to its counter. The counter keeps its old amount until then.</summary>
public sealed partial class TrailEffectManager : ComponentSingleton<TrailEffectManager>
{
    private const double FlightSeconds = 0.65;
    private const double SecondsBetweenPieces = 0.035;
    private const double PulseSeconds = 0.24;
    private const double IconFlightSeconds = 1;

    private const float FlyingIconScale = 0.5f;
    private const float PulseScale = 1.28f;

    // The size of the small pictures that fly to a counter, in canvas units.
    private const float PieceSize = 30;

    // How far the small pictures scatter before they fly to a counter, in canvas units.
    private const float Scatter = 46;

    // A stopped counter goes on by itself after this time, since the server's reply may never come.
    private const double LongestLockSeconds = 10;

    private const int MostPieces = 20;
    private const int PiecesInTutorial = 5;
    private const int PowerPieces = 3;

    // The sorting order of what flies above the main screen and below the windows.
    private const int OrderOverMainScreen = 10_000;

    private readonly List<TrailTarget> _targets = [];
    private readonly Dictionary<ECurrencyType, int> _locks = [];
    private readonly List<Tween> _pulses = [];
    private readonly Dictionary<string, Template?> _iconTemplates = [];
    private SceneObject? _layer,
        _layerOverWindows;

    /// <summary>
    /// Emits true when a currency's counter stops because something will fly to it, and false when the counter may go on.
    /// </summary>
    public Subject<(ECurrencyType Type, bool IsHeld)> OnCurrencyTween { get; } = new();

    /// <summary>Whether anything that the player has gained is still flying to its counter.</summary>
    public bool IsFlying => _layer.OrNull() is { Children.Count: > 0 } || _layerOverWindows.OrNull() is { Children.Count: > 0 };

    public bool IsCurrencyHeld(string typeId) => Enum.TryParse<ECurrencyType>(typeId, out var type) && _locks.ContainsKey(type);

    /// <summary>
    /// Stops the currency's counter until the returned token is disposed. Call this before you ask the server for what will fly to the
    /// counter.
    /// </summary>
    public IDisposable LockCurrencyAmountText(ECurrencyType currencyType)
    {
        // Both kinds of gems share one counter.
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
            _locks[currencyType]--;
            if (_locks[currencyType] > 0)
                return;
            _locks.Remove(currencyType);
            OnCurrencyTween.OnNext((currencyType, false));
        }
    }

    /// <summary>Lets the goods from a building that has just been emptied fly to their counter.</summary>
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
        if (type is not { } currency)
            return;
        TrailOnCurrency(building.Owner, currency, amount);
    }

    public void TrailOnCurrency(SceneObject from, ECurrencyType currencyType, long amount)
    {
        var pieces = Math.Max(PiecesFor(amount), ForcedTutorialManager.IsLeading ? PiecesInTutorial : 0);
        if (pieces == 0 || DataContext.Tables.Currency.GetCurrencyDataNode(currencyType) is not { } row)
            return;
        // A full store takes nothing more, so nothing flies there.
        if (row.CurrencyMax is { } most && MyCharacterContextManager.Instance.GetResourceAmount(currencyType) + amount > most)
            return;
        var held = LockCurrencyAmountText(currencyType);
        var counter = FindTarget(TrailTarget.KindOf(currencyType));
        var raised = Raise(from, counter, currencyType);
        Fly(CurrencyResource.Instance.GetIcon(row.Icon), from, raised?.Target ?? counter, pieces, Land);

        void Land()
        {
            held.Dispose();
            raised?.CountTo(MyCharacterContextManager.Instance.GetResourceAmount(currencyType));
        }
    }

    public void TrailOnIncreaseCombatPower(SceneObject from, Action? endProc = null)
    {
        var counter = FindTarget(ETrailTarget.CombatPower);
        if (counter is not null)
            PlayBurst("combatpower_inc_start", from);
        Fly(CurrencyResource.Instance.GetIcon("power"), from, counter, PowerPieces, Land);

        void Land()
        {
            if (counter.IsAlive())
                PlayBurst("combatpower_inc_end", counter);
            endProc?.Invoke();
        }
    }

    public void TrailOnDecoKeep(SceneObject from) =>
        Fly(CurrencyResource.Instance.GetIcon("statue"), from, FindTarget(ETrailTarget.DecoKeep), PowerPieces, null);

    /// <summary>Lets a reward of any kind fly to where that kind is kept. Shows nothing for a kind that is kept nowhere.</summary>
    public void TrailOnStuffAcquire(SceneObject? from, EStuffType stuffType, int templateId, long amount)
    {
        if (!from.IsAlive())
            return;
        if (stuffType == EStuffType.Currency)
        {
            ShowGain(from, amount);
            TrailOnCurrency(from, (ECurrencyType)templateId, amount);
        }
        else if (stuffType == EStuffType.Item)
            TrailOnItemAcquire(from, templateId, amount);
        else if (stuffType == EStuffType.Commander)
            TrailOnCommanderAcquire(from, templateId);
    }

    public void TrailOnItemAcquire(SceneObject from, int templateId, long amount) =>
        FlyStraight("StuffIcon", StuffData.Of(EStuffType.Item, templateId, amount), from, ETrailTarget.Inventory);

    public void TrailOnCommanderAcquire(SceneObject from, int templateId) =>
        FlyStraight("CommanderPortrait", StuffData.Of(EStuffType.Commander, templateId, 1), from, ETrailTarget.Commander);

    /// <summary>Lets a copy of the icon fly to a target that the caller chooses.</summary>
    public void TrailOnContentRewardAcquire(UIStuffIcon icon, SceneObject target, Action? endProc = null) =>
        TrailOnContentRewardAcquire(new UIStuffIcon.DataParam(icon.StuffType, icon.StuffId, icon.Amount), icon.Owner, target, endProc);

    public void TrailOnContentRewardAcquire(UIStuffIcon.DataParam reward, SceneObject from, SceneObject target, Action? endProc = null) =>
        AsyncTrailOnContentRewardAcquire(icon => icon.SetData(reward), from, target, endProc).Forget();

    /// <summary>Lets an icon that `fill` sets up fly to the target. `endProc` runs afterwards, also when no icon could be made.</summary>
    public async Task AsyncTrailOnContentRewardAcquire(
        Action<UIStuffIcon> fill,
        SceneObject from,
        SceneObject target,
        Action? endProc = null
    )
    {
        var icon = MakeIcon("StuffIcon", fill, from);
        if (icon?.TrailEffector is { } effector)
            await effector.Play(target);
        icon.OrNull()?.Owner.Destroy();
        Pulse(target);
        endProc?.Invoke();
    }

    /// <summary>
    /// Returns the counter for that kind, even while a window covers it; null when none is switched on. Of several the newest counts: a
    /// popup's rather than the main screen's.
    /// </summary>
    public SceneObject? FindTarget(ETrailTarget kind) =>
        kind == ETrailTarget.None ? null : _targets.FindLast(target => target.Kind == kind && target.Owner.Active)?.Owner;

    internal void AddTarget(TrailTarget target) => _targets.Add(target);

    internal void RemoveTarget(TrailTarget target) => _targets.Remove(target);

    public override void OnWillExit()
    {
        base.OnWillExit();
        _layer.OrNull()?.DestroyNow();
        _layerOverWindows.OrNull()?.DestroyNow();
    }

    /// <summary>Returns how many pictures fly to the counter for an amount: more for a larger one, up to `MostPieces`.</summary>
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

    private void FlyStraight(string template, StuffData stuff, SceneObject from, ETrailTarget kind)
    {
        if (FindTarget(kind) is not { } place || MakeIcon(template, icon => icon.SetData(stuff), from) is not { } flying)
            return;
        var raised = Raise(from, place);
        var target = raised?.Target ?? place;
        var rect = flying.Owner.MakeRect();
        flying.Owner.LocalScale = new Vector3(FlyingIconScale, FlyingIconScale, 1);
        Tween
            .Vector(
                flying.Life,
                () => rect.Offset,
                place => rect.Offset = place,
                flying.Owner.Parent!.Rect!.FromScreen(PlaceOf(target)),
                IconFlightSeconds
            )
            .Ease(Ease.InOutQuad)
            .OnEnd(() =>
            {
                flying.Owner.Destroy();
                Pulse(target);
                raised?.Leave();
            });
    }

    /// <summary>Lets sparks fly apart from something on the screen. The effect's row names their picture.</summary>
    public void PlayBurst([RowOf("Effects")] string effectId, SceneObject from)
    {
        const int Sparks = 8;
        const float Reach = 70;
        const float Seconds = 0.4f;
        if (DataContext.Tables.Effects.GetDataNode(effectId) is not { } row)
            return;
        var layer = LayerFor(from);
        var centre = layer.Rect!.FromScreen(PlaceOf(from));
        for (var i = 0; i < Sparks; i++)
        {
            var way = Reach * new Vector2(MathF.Cos(i * MathF.Tau / Sparks), MathF.Sin(i * MathF.Tau / Sparks));
            var spark = new SceneObject("Spark", layer).Add<Picture>();
            spark.Sprite = Assets.Get<Sprite>(row.Ref).EndWith(spark.Owner.Life).Value;
            spark.IsTarget = false;
            Move(0);
            Tween.Float(spark.Owner.Life, static () => 0, Move, 1, Seconds).Ease(Ease.OutQuad).OnEnd(spark.Owner.Destroy);

            void Move(float part) => (spark.Rect.Offset, spark.Rect.Extra) = (centre + way * part, new Vector2(PieceSize * (1 - part)));
        }
    }

    // Makes an icon at the place of `from`; null when that is gone.
    private UIStuffIcon? MakeIcon(string template, Action<UIStuffIcon> fill, SceneObject from)
    {
        if (!from.IsAlive())
            return null;
        var layer = LayerFor(from);
        if (GetTemplate(template)?.Make(layer).Find<UIStuffIcon>() is not { } icon)
            return null;
        fill(icon);
        icon.Apply();
        var rect = icon.Owner.MakeRect();
        rect.Offset = layer.Rect!.FromScreen(PlaceOf(from));
        // The icon begins as large as the one that it flies away from.
        if (from.Find<UIStuffIcon>() is not null && rect.Width > 0)
            icon.Owner.LocalScale = new Vector3(new Vector2(from.Rect!.OnScreen.Width / rect.OnScreen.Width), 1);
        return icon;
    }

    // Lets small pictures fly from one object to another. `landed` runs when the last one arrives, or at once when `to` is null.
    public void Fly(Sprite? sprite, SceneObject from, SceneObject? to, int pieces, Action? landed)
    {
        if (to is null)
        {
            landed?.Invoke();
            return;
        }
        var layer = LayerFor(from);
        var start = layer.Rect!.FromScreen(PlaceOf(from));
        var end = layer.Rect.FromScreen(PlaceOf(to));
        for (var i = 0; i < pieces; i++)
        {
            var piece = new SceneObject("Piece", layer).Add<Picture>();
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
                .Delay(i * SecondsBetweenPieces)
                .Ease(Ease.InOutSine)
                .OnEnd(() =>
                {
                    piece.Owner.Destroy();
                    Pulse(to);
                    if (isLast)
                        landed?.Invoke();
                });
        }
    }

    /// <summary>
    /// Returns a position on a curve that first leaves towards `over` and then leads ever faster to `end`. `part` goes from 0 to 1.
    /// </summary>
    internal static Vector2 Bend(Vector2 start, Vector2 over, Vector2 end, float part) =>
        Vector2.Lerp(Vector2.Lerp(start, over, Math.Min(1, part * 3)), end, part * part);

    private void Pulse(SceneObject counter)
    {
        if (!counter.IsAlive())
            return;
        _pulses.RemoveAll(static pulse => pulse.IsOver);
        if (_pulses.Exists(pulse => pulse.Target == counter))
            return;
        _pulses.Add(
            Tween
                .Float(counter.Life, static () => PulseScale, scale => counter.LocalScale = new Vector3(scale, scale, 1), 1, PulseSeconds)
                .Named(counter)
        );
    }

    internal static Vector2 PlaceOf(SceneObject one) => one.Rect?.OnScreen.Centre ?? Lens.Main?.ToScreen(one.Position) ?? default;

    private SceneObject LayerFor(SceneObject from) =>
        ComesFromWindow(from) ? _layerOverWindows ??= MakeLayer("HUDFloating", 0) : _layer ??= MakeLayer("UI", OrderOverMainScreen);

    private static SceneObject MakeLayer(string sortingLayer, int order)
    {
        var layer = new SceneObject("Trails", UIManager.Instance.RootCanvas.Owner);
        layer.MakeRect().Fill();
        layer.Add(new Canvas { SortingLayerName = sortingLayer, SortingOrder = order });
        layer.Add<AlphaGroup>().Touchable = false;
        return layer;
    }
}
