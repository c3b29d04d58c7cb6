using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Draws a gather point, where troops gather resources.</summary>
public sealed class FieldObjectGather : FieldObjectStayable
{
    private const int FacingTheView = 3;
    private const double StrikeSeconds = 0.18;
    private const double AppearSeconds = 0.6;
    private const string Bearer = "banner";

    [Required]
    private WorldSprite _view;

    // The figures that work here, with their banner.
    [Required]
    private SceneObject _gatherers;

    // `_leader` is the figure of the gatherers' commander. It is hidden if the player doesn't know who commands them. `_bearer` is the
    // figure with the banner.
    [Required]
    private Figure _leader,
        _bearer;

    // The delayed call that shows the gatherers at work; null if no troop is just arriving.
    private IDisposable? _entry;

    private readonly TweenSlot _appearance = new();

    protected override WorldSprite MainSprite => _view;

    // The drawing of a gather point is half as deep as it is wide.
    protected override Vector2 Reach => new Vector2(1, 0.5f) * (_view.Owner.Scale.X / 2);

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        _entry = null;
        _appearance.Kill();
        FadeGatherers(1);
        if (data is not FieldObjectGatherable place)
            return;
        _view.Sprite = FieldSprites.Get(FieldObjectPictures.GetPath(place));
        place.OnGathererChanged.Listen(Use, _ => ShowGatherers(place));
        ShowGatherers(place);
    }

    /// <summary>
    /// Hides the gatherers while the figures of their troop still run to the gather point. After `seconds` all gatherers are seen at work.
    /// </summary>
    public void LetIn(float seconds)
    {
        if (FieldObjectData is not FieldObjectGatherable place)
            return;
        _entry?.Dispose();
        // The gatherers begin to appear while the last figures of the troop still run in.
        _entry = Util.DelayedCall(BeginWork, MathF.Max(0, seconds - (float)AppearSeconds)).EndWith(Use);
        ShowGatherers(place);

        void BeginWork()
        {
            _entry = null;
            ShowGatherers(place);
            FadeGatherers(0);
            _appearance.Start(() => Tween.Float(Use, static () => 0, FadeGatherers, 1, AppearSeconds));
        }
    }

    private void FadeGatherers(float alpha)
    {
        foreach (var sprite in _gatherers.FindAllBelow<WorldSprite>())
            sprite.Alpha = alpha;
    }

    private void ShowGatherers(FieldObjectGatherable place)
    {
        _gatherers.Active = place.GatheringTroopObjectId != 0 && _entry is null;
        if (!_gatherers.Active)
            return;
        var troop = FieldObjectContextManager.Instance.GetFieldObject(place.GatheringTroopObjectId) as FieldObjectTroop;
        var commander = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(troop?.PrimaryCommanderId ?? 0);
        _leader.Owner.Active = commander is not null;
        _leader.Who = commander?.AnimationKey ?? _leader.Who;
        _bearer.Who = Bearer;
        foreach (var figure in _gatherers.FindAllBelow<Figure>())
        {
            var works = figure != _leader && figure != _bearer;
            figure.Show(works ? "strike" : "idle", FacingTheView, works ? StrikeSeconds : null);
        }
    }
}
