using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The mountains or the landmarks in view, as large as the screen when the camera is near: each by itself, in a drawing of its own that is fine
/// enough for that. It comes softly over the one for the whole map, once its picture is there.
/// </summary>
internal sealed class NearMountains(SceneObject parent, int sortingOrder, StrewnDrawings fromAfar, StrewnDrawings.Mark[] marks)
{
    // From where the map's own drawings would be so many times enlarged, until they are so a little less.
    private const float Enlarged = 1.3f,
        Leeway = 0.85f;

    // How far beyond the view they stand ready, in parts of it.
    private const float Ahead = 0.3f;

    private const float FadeSeconds = 0.35f;

    private readonly Dictionary<int, Peak> _peaks = [];
    private readonly List<int> _gone = [];
    private Area _seen;
    private bool _isNear;

    /// <summary>`Far` is the map's own drawing, which stays until the other one is there.</summary>
    private sealed record Peak(Sprite? Sprite, StrewnDrawings Far, StrewnDrawings? Near)
    {
        public float Presence;
    }

    /// <summary>To be called in each frame.</summary>
    public void Follow()
    {
        var view = CameraManager.Instance.ViewBox2D;
        var isNear = marks.Length > 0 && EnlargedIn(view) > (_isNear ? Enlarged * Leeway : Enlarged);
        if (isNear != _isNear)
        {
            _isNear = isNear;
            _seen = default;
            fromAfar.SetAlpha(isNear ? 0 : 1);
            if (!isNear)
                End();
        }
        if (!isNear)
            return;
        if (!_seen.Contains(view.Min) || !_seen.Contains(view.Max))
            Gather(_seen = Area.Around(view.Centre, view.Size * (1 + 2 * Ahead)));
        foreach (var peak in _peaks.Values)
            if (peak is { Near: not null, Presence: < 1 })
                Sharpen(peak);
    }

    // How many of the screen's pixels a pixel of the map's own drawings takes.
    private float EnlargedIn(Area view) =>
        (marks[0] with { Rank = 0 }).Grown(1, 1).Width / marks[0].Sprite.Pixels.Width * Screen.Size.X / MathF.Max(view.Width, 1);

    private void Gather(Area area)
    {
        _gone.Clear();
        foreach (var number in _peaks.Keys)
            if (!IsIn(number, area))
                _gone.Add(number);
        foreach (var number in _gone)
        {
            Remove(_peaks[number]);
            _peaks.Remove(number);
        }
        for (var i = 0; i < marks.Length; i++)
            if (!_peaks.ContainsKey(i) && IsIn(i, area))
                _peaks[i] = Make(marks[i]);
    }

    private bool IsIn(int number, Area area)
    {
        var ground = (marks[number] with { Rank = 0 }).Grown(1, 1);
        return ground.X < area.Right && ground.Right > area.X && ground.Y < area.Top && ground.Top > area.Y;
    }

    private Peak Make(StrewnDrawings.Mark mark)
    {
        var sprite = FieldSprites.Get($"peaks/{mark.Sprite.Name}");
        var peak = new Peak(sprite, Draw(mark), sprite is null ? null : Draw(mark with { Sprite = sprite }));
        peak.Near?.SetAlpha(0);
        return peak;
    }

    // Its rank counts from afar only.
    private StrewnDrawings Draw(StrewnDrawings.Mark mark)
    {
        var drawing = new StrewnDrawings(parent, sortingOrder);
        drawing.Add([mark with { Rank = 0 }]);
        drawing.Scale(1, 1);
        return drawing;
    }

    private static void Sharpen(Peak peak)
    {
        if (peak.Sprite is not { IsThere: true })
        {
            Assets.Expect(peak.Sprite);
            return;
        }
        peak.Presence = MathF.Min(1, peak.Presence + (float)GameClock.Delta / FadeSeconds);
        peak.Near!.SetAlpha(peak.Presence);
        if (peak.Presence == 1)
            peak.Far.SetAlpha(0);
    }

    private static void Remove(Peak peak)
    {
        peak.Far.End();
        peak.Near?.End();
    }

    private void End()
    {
        foreach (var peak in _peaks.Values)
            Remove(peak);
        _peaks.Clear();
    }
}
