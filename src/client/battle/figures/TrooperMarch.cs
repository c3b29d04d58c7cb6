using System.Numerics;

namespace Verdanth;

/// <summary>
/// How a figure marches with its troop: a little beside its slot, smaller the farther back its rank is, and with its head bowed after a
/// lost fight. Lengths are in formation units.
/// </summary>
public sealed class TrooperMarch
{
    // How far a marching figure strays from its slot, to the side (x) and ahead (y). `RankStray` moves all figures of a rank together, and
    // `FigureStray` each figure by itself.
    private static readonly Vector2 RankStray = new(0.35f, 0.6f);
    private static readonly Vector2 FigureStray = new(0.2f, 0.2f);

    // Seconds in which a marching figure moves around its slot once.
    private const float StraySeconds = 2.8f;

    // Ranks do not stray from their slots at the same time. If a rank is one formation unit ahead of another, it moves earlier by this part
    // of `StraySeconds`.
    private const float StrayLead = 0.06f;

    // How fast a figure begins or ends its movement around its slot. Its speed per second is the remaining distance times this factor.
    private const float StrayRate = 3;

    // A marching figure rises a little with each step.
    private const float StepSeconds = 0.3f;
    private const float StepHeight = 0.34f;

    // Each rank begins its steps a little earlier than the rank before it, by this part of a step.
    private const float RankStepLead = 0.22f;

    // The figures of a rank do not step at the same time. Each one is earlier by a random part of a step, up to this one.
    private const float MaxFigureStepLead = 0.35f;

    // How far a banner swings to either side on the march, measured like `TrooperBlows.Leaning`.
    private const float BannerSwing = 0.5f;
    private const double SwingSeconds = 1.7;

    // The size of the arc in which the bearer of the banner passes behind the leader: half its width, and its height on the map.
    private static readonly Vector2 BannerArc = new(4.8f, 4.6f);

    // Each rank is smaller and darker than the rank before it, by these fractions.
    private const float ShrinkForRank = 0.03f;
    private const float DimForRank = 0.03f;

    // When a column turns, each rank turns this many seconds later than the rank before it.
    private const float TurnDelaySeconds = 0.14f;

    // Figures are darkened by mixing in this colour.
    private static readonly Color DimColor = Color.Parse("#30284c");

    // How much a figure's size changes in a second, at most. On the march it changes slowly, so that nobody notices.
    private const float Growth = 0.6f;
    private const float MarchGrowth = 0.06f;

    // The figure's size as a multiple of its size in a camp: as it is drawn now, and as it should become.
    private float _stature = 1,
        _wantedStature = 1;

    private int _rank;
    private Vector2 _stray;

    // The leader behind whom the figure carries the banner; null when it carries none.
    private Trooper? _leader;

    /// <summary>Whether the figure carries its army's banner.</summary>
    public bool SwingsBanner { get; private set; }

    /// <summary>Whether the figure has lost its fight, and goes home with its head bowed.</summary>
    public bool IsBeaten { get; set; }

    /// <summary>How far beside its slot the figure goes while its army goes in file, as on a bridge.</summary>
    internal Vector2 InFile { get; set; }

    /// <summary>Whether the figure marched when it was last moved.</summary>
    internal bool IsInRank { get; set; }

    internal bool Grows => _stature != _wantedStature;

    internal bool Strays => _stray != Vector2.Zero;

    internal float SecondsToTurn => _rank * TurnDelaySeconds;

    internal Color Shade => Color.Mix(Color.White, DimColor, DimForRank * _rank);

    /// <summary>
    /// Gives the army's banner to the figure. When the figure passes the leader on the march, it goes behind him in an arc, so that the
    /// banner is seen above him.
    /// </summary>
    public void TakeBanner(Trooper? leader) => (SwingsBanner, _leader) = (true, leader);

    internal void TakeRank(int rank, float size) => (_rank, _wantedStature) = (rank, size * (1 - ShrinkForRank * rank));

    /// <summary>
    /// Brings the figure's size nearer to the wanted one, by as much as it may change in this many seconds. Returns the factor by which the
    /// size has changed.
    /// </summary>
    internal float Grow(float seconds, bool isInFight)
    {
        var (before, step) = (_stature, (isInFight ? Growth : MarchGrowth) * seconds);
        _stature = Math.Clamp(_wantedStature, before - step, before + step);
        return _stature / before;
    }

    internal void Stop() => _stray = Vector2.Zero;

    /// <summary>
    /// Returns where the figure is drawn on its way, instead of at `place`. Only the bearer of the banner is moved: he passes behind the
    /// leader in an arc.
    /// </summary>
    internal Vector2 Skirt(Vector2 place)
    {
        if (_leader is null)
            return place;
        var way = (place - MathUtil.SwizzleXY(_leader.Owner.LocalPosition)) / BannerArc;
        return place + new Vector2(0, MathF.Max(0, 1 - way.X * way.X - way.Y) * BannerArc.Y);
    }

    /// <summary>Returns how far the banner leans, measured like `TrooperBlows.Leaning`.</summary>
    internal float Swing(double now) => SwingsBanner && IsInRank ? BannerSwing * MathF.Sin((float)(now / SwingSeconds % 1) * MathF.Tau) : 0;

    /// <summary>
    /// Returns how far the figure strays from its slot. `luck` is the figure's own random number, which sets it apart from others.
    /// </summary>
    internal Vector2 Stray(double now, Vector2 ahead, float slot, float luck, float seconds)
    {
        if (!IsInRank && !Strays)
            return Vector2.Zero;
        var wanted = Vector2.Zero;
        if (IsInRank)
        {
            var turn = (float)(now / StraySeconds % 1) + slot * StrayLead;
            var (rank, man) = (MathF.SinCos(turn * MathF.Tau), MathF.SinCos((turn + luck) * MathF.Tau));
            var (aside, along) = (rank.Cos * RankStray.X + man.Cos * FigureStray.X, rank.Sin * RankStray.Y + man.Sin * FigureStray.Y);
            wanted = ahead * along + new Vector2(-ahead.Y, ahead.X) * aside;
        }
        _stray = Vector2.Lerp(_stray, wanted, MathF.Min(1, StrayRate * seconds));
        if (!IsInRank && Geometry.Same(_stray, Vector2.Zero))
            _stray = Vector2.Zero;
        return _stray;
    }

    /// <summary>Returns how high the figure's step lifts it.</summary>
    internal float Rise(double now, float luck) =>
        IsInRank
            ? StepHeight * MathF.Abs(MathF.Sin((float)(now / StepSeconds % 2 + _rank * RankStepLead + luck * MaxFigureStepLead) * MathF.PI))
            : 0;
}
