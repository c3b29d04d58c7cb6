using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The mountains or the landmarks in view, as large as the screen when the camera is near: each by itself, in a drawing of its own that is fine
/// enough for that, and from nearest in the pieces of a still finer one. Each comes softly over the one before, once its picture is there.
/// </summary>
internal sealed class NearMountains(SceneObject parent, int sortingOrder, StrewnDrawings fromAfar, StrewnDrawings.Mark[] marks)
{
    // From where a drawing would be so many times enlarged there is a finer one, until it is so a little less.
    private const float Enlarged = 1.3f;
    private const float Leeway = 0.85f;

    // How far beyond the view they stand ready, in parts of it; the same for the pieces.
    private const float Ahead = 0.3f;
    private const float AheadInPieces = 0.2f;

    private const float FadeSeconds = 0.35f;

    private readonly Dictionary<int, Peak> _peaks = [];
    private readonly List<int> _gone = [];
    private Area _seen;
    private bool _isNear;

    private sealed record Peak(StrewnDrawings.Mark Mark, Layer Far, Layer Near)
    {
        /// <summary>Null while it is not seen from nearest.</summary>
        public Layer? Pieces { get; set; }
    }

    /// <summary>Asks for the pictures that another view will show.</summary>
    public void Expect(Area view)
    {
        var pixelsInUnit = Screen.Size.X / MathF.Max(view.Width, 1);
        if (!AreEnlarged(pixelsInUnit, Enlarged))
            return;
        foreach (var mark in marks)
        {
            if (!GroundOf(mark).Overlaps(view))
                continue;
            var near = mark with { Sprite = NearOf(mark) };
            if (EnlargedBy(pixelsInUnit, near.Sprite, GroundOf(near)) <= Enlarged)
                Assets.Expect(near.Sprite);
            else
                foreach (var piece in PiecesOf(mark))
                    if (GroundOf(mark with { Sprite = piece! }).Overlaps(view))
                        Assets.Expect(piece);
        }
    }

    /// <summary>To be called in each frame.</summary>
    public void Follow()
    {
        var view = CameraManager.Instance.ViewBox2D;
        var pixelsInUnit = Screen.Size.X / MathF.Max(view.Width, 1);
        var isNear = AreEnlarged(pixelsInUnit, _isNear ? Enlarged * Leeway : Enlarged) || _isNear && !AreThereFromAfar(view);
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
        {
            ChoosePieces(peak, pixelsInUnit);
            Sharpen(peak, view);
        }
    }

    private static Area GroundOf(StrewnDrawings.Mark mark) => (mark with { Rank = 0 }).Grown(1, 1);

    private static Sprite NearOf(StrewnDrawings.Mark mark) => FieldSprites.Get($"peaks/{mark.Sprite.Name}") ?? mark.Sprite;

    private static IReadOnlyList<Sprite?> PiecesOf(StrewnDrawings.Mark mark) => FieldSprites.GetBook($"peaks/{mark.Sprite.Name}");

    // The map's own drawings.
    private bool AreEnlarged(float pixelsInUnit, float most) =>
        marks.Length > 0 && EnlargedBy(pixelsInUnit, marks[0].Sprite, GroundOf(marks[0])) > most;

    // Who flew here has not seen the map's own drawings yet.
    private bool AreThereFromAfar(Area view)
    {
        var areThere = true;
        foreach (var peak in _peaks.Values)
        {
            if (!peak.Far.Ground.Overlaps(view))
                continue;
            Assets.Expect(peak.Far.Sprite);
            areThere &= peak.Far.Sprite.IsThere;
        }
        return areThere;
    }

    // How many of the screen's pixels a pixel of the drawing takes.
    private static float EnlargedBy(float pixelsInUnit, Sprite sprite, Area ground) => ground.Width * pixelsInUnit / sprite.Pixels.Width;

    private void Gather(Area area)
    {
        _gone.Clear();
        foreach (var (number, peak) in _peaks)
            if (!peak.Far.Ground.Overlaps(area))
                _gone.Add(number);
        foreach (var number in _gone)
        {
            Remove(_peaks[number]);
            _peaks.Remove(number);
        }
        for (var i = 0; i < marks.Length; i++)
            if (!_peaks.ContainsKey(i) && GroundOf(marks[i]).Overlaps(area))
                _peaks[i] = Make(marks[i]);
    }

    private Peak Make(StrewnDrawings.Mark mark)
    {
        var far = new Layer([Draw(mark, mark.Sprite)]);
        far.Show(1);
        return new Peak(mark, far, new Layer([Draw(mark, NearOf(mark))]));
    }

    // Its rank counts from afar only.
    private Part Draw(StrewnDrawings.Mark mark, Sprite sprite)
    {
        var own = mark with { Sprite = sprite, Rank = 0 };
        var drawing = new StrewnDrawings(parent, sortingOrder, arePieces: true);
        drawing.Add([own]);
        drawing.Scale(1, 1);
        drawing.SetAlpha(0);
        return new Part(sprite, drawing, GroundOf(own));
    }

    private void ChoosePieces(Peak peak, float pixelsInUnit)
    {
        var isNearest = peak.Pieces is not null;
        var isEnlarged = EnlargedBy(pixelsInUnit, peak.Near.Sprite, peak.Near.Ground) > (isNearest ? Enlarged * Leeway : Enlarged);
        if (isEnlarged == isNearest)
            return;
        peak.Pieces?.End();
        peak.Pieces = isEnlarged ? new Layer([.. PiecesOf(peak.Mark).Select(piece => Draw(peak.Mark, piece!))]) : null;
    }

    private void Sharpen(Peak peak, Area view)
    {
        // The pieces show the same as the drawing for near, and need not come softly over that.
        var isInPieces =
            peak.Pieces?.Come(view, Area.Around(view.Centre, view.Size * (1 + 2 * AheadInPieces)), isSoft: !peak.Near.IsWhole) == true;
        // Of what is missing they come first.
        if (isInPieces || peak.Pieces is null)
            peak.Near.Come(view, _seen, isSoft: true);
        peak.Near.Cover(isInPieces);
        peak.Far.Cover(isInPieces || peak.Near.IsWhole);
    }

    private static void Remove(Peak peak)
    {
        peak.Far.End();
        peak.Near.End();
        peak.Pieces?.End();
    }

    private void End()
    {
        foreach (var peak in _peaks.Values)
            Remove(peak);
        _peaks.Clear();
    }

    private readonly record struct Part(Sprite Sprite, StrewnDrawings Drawing, Area Ground);

    /// <summary>A whole mountain, in one part or in several.</summary>
    private sealed class Layer(Part[] parts)
    {
        private float _presence;
        private bool _isCovered;

        public Sprite Sprite => parts[0].Sprite;
        public Area Ground => parts[0].Ground;

        /// <summary>Nothing below it is seen.</summary>
        public bool IsWhole { get; private set; }

        /// <summary>To be called in each frame: it shows once the pictures of all that is in view are there, and asks for what is soon seen.</summary>
        public bool Come(Area view, Area soon, bool isSoft)
        {
            var areThere = true;
            foreach (var part in parts)
            {
                if (!part.Ground.Overlaps(soon))
                    continue;
                Assets.Expect(part.Sprite);
                areThere &= part.Sprite.IsThere || !part.Ground.Overlaps(view);
            }
            if (areThere && _presence < 1)
                Show(isSoft ? _presence + (float)GameClock.Delta / FadeSeconds : 1);
            return IsWhole = areThere && _presence == 1;
        }

        public void Show(float presence)
        {
            _presence = MathF.Min(1, presence);
            Paint();
        }

        /// <summary>Whether a finer one hides it.</summary>
        public void Cover(bool isCovered)
        {
            if (_isCovered == isCovered)
                return;
            _isCovered = isCovered;
            Paint();
        }

        public void End()
        {
            foreach (var part in parts)
                part.Drawing.End();
        }

        private void Paint()
        {
            foreach (var part in parts)
                part.Drawing.SetAlpha(_isCovered ? 0 : _presence);
        }
    }
}
