using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// How a figure goes along with its troop: as large as its rank is, never in its place there to the inch, and with its head bowed after a
/// fight that was lost. In units of the formation.
/// </summary>
public sealed class TrooperMarch
{
    // Ranks fall back and close up one after another: ahead and aside, and each man by himself.
    private static readonly Vector2 RankStrays = new(0.35f, 0.6f);
    private static readonly Vector2 ManStrays = new(0.2f, 0.2f);
    private const float StraySeconds = 2.8f;
    private const float RanksDelay = 0.06f;
    private const float StrayHaste = 3;

    // Whoever marches rises a little with each of his steps, one rank after another, and nobody quite as his neighbour.
    private const float StepSeconds = 0.3f;
    private const float StepHeight = 0.34f;
    private const float RanksPart = 0.22f;
    private const float MansPart = 0.35f;

    // A banner swings over who marches with it: to either side by so much of what a blow makes one lean.
    private const float BannerSwing = 0.5f;
    private const double SwingSeconds = 1.7;

    // Of the bow behind who leads: half its width, and how far up the map it leads.
    private static readonly Vector2 Bow = new(4.8f, 4.6f);

    // Each rank is a little smaller and darker than the one before it, and turns so many seconds later.
    private const float Dwindling = 0.03f;
    private const float Dimming = 0.03f;
    private const float TurnDelay = 0.14f;
    private static readonly Color Dim = Color.Parse("#30284c");

    // Of its size in a second. Nobody is seen to grow on the march.
    private const float Growth = 0.6f;
    private const float MarchGrowth = 0.06f;

    // By how much larger it is drawn than in a camp.
    private float _stature = 1,
        _wantedStature = 1;
    private int _rank;
    private Vector2 _stray;

    // It carries its army's banner, behind this one.
    private Trooper? _leader;

    /// <summary>It carries its army's banner.</summary>
    public bool SwingsBanner { get; private set; }

    /// <summary>It has lost its fight, and goes home with its head bowed.</summary>
    public bool IsBeaten { get; set; }

    /// <summary>How far beside its place it goes where its army goes in file.</summary>
    internal Vector2 InFile { get; set; }

    /// <summary>It was on the march when it last moved around its place.</summary>
    internal bool IsInRank { get; set; }

    internal bool Grows => _stature != _wantedStature;

    internal bool Strays => _stray != Vector2.Zero;

    internal float SecondsToTurn => _rank * TurnDelay;

    internal Color Shade => Color.Mix(Color.White, Dim, Dimming * _rank);

    /// <summary>
    /// It carries its army's banner. On the march it crosses behind who leads in a bow, so that the banner is seen over him.
    /// </summary>
    public void TakeBanner(Trooper? leader) => (SwingsBanner, _leader) = (true, leader);

    internal void TakeRank(int rank, float size) => (_rank, _wantedStature) = (rank, size * (1 - Dwindling * rank));

    /// <summary>By how much it is larger than before, after so many seconds.</summary>
    internal float Grow(float seconds, bool isInFight)
    {
        var (before, step) = (_stature, (isInFight ? Growth : MarchGrowth) * seconds);
        _stature = Math.Clamp(_wantedStature, before - step, before + step);
        return _stature / before;
    }

    internal void Stop() => _stray = Vector2.Zero;

    /// <summary>Where it goes on its way to there.</summary>
    internal Vector2 Skirt(Vector2 place)
    {
        if (_leader is null)
            return place;
        var way = (place - MathUtil.SwizzleXY(_leader.Owner.LocalPosition)) / Bow;
        return place + new Vector2(0, MathF.Max(0, 1 - way.X * way.X - way.Y) * Bow.Y);
    }

    /// <summary>How far the banner leans.</summary>
    internal float Swing(double now) => SwingsBanner && IsInRank ? BannerSwing * MathF.Sin((float)(now / SwingSeconds % 1) * MathF.Tau) : 0;

    /// <summary>How far from its place it is. By its `luck` it is ahead of others there.</summary>
    internal Vector2 Stray(double now, Vector2 ahead, float slot, float luck, float seconds)
    {
        if (!IsInRank && !Strays)
            return Vector2.Zero;
        var wanted = Vector2.Zero;
        if (IsInRank)
        {
            var turn = (float)(now / StraySeconds % 1) + slot * RanksDelay;
            var (rank, man) = (MathF.SinCos(turn * MathF.Tau), MathF.SinCos((turn + luck) * MathF.Tau));
            var (aside, along) = (rank.Cos * RankStrays.X + man.Cos * ManStrays.X, rank.Sin * RankStrays.Y + man.Sin * ManStrays.Y);
            wanted = ahead * along + new Vector2(-ahead.Y, ahead.X) * aside;
        }
        _stray = Vector2.Lerp(_stray, wanted, MathF.Min(1, StrayHaste * seconds));
        if (!IsInRank && Geometry.Same(_stray, Vector2.Zero))
            _stray = Vector2.Zero;
        return _stray;
    }

    /// <summary>How high its step lifts it.</summary>
    internal float Rise(double now, float luck) =>
        IsInRank ? StepHeight * MathF.Abs(MathF.Sin((float)(now / StepSeconds % 2 + _rank * RanksPart + luck * MansPart) * MathF.PI)) : 0;
}
