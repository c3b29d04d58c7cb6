using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws the mountains or the landmarks on the screen sharply while the camera is near. The nearer the camera is, the finer is the drawing
/// of each; a finer one fades in over the one before when its picture has loaded.
/// </summary>
internal sealed class NearMountains(SceneObject parent, int sortingOrder, StrewnDrawings fromAfar, StrewnDrawings.Mark[] marks)
{
    // A drawing that would be enlarged by more than this factor is replaced by a finer one.
    private const float MostEnlarged = 1.3f;

    // A finer drawing is replaced by the coarser one again only if that would be enlarged by less than this part of `MostEnlarged`.
    // Otherwise the two could alternate.
    private const float ReturnsAt = 0.85f;

    // Drawings are loaded up to this distance beyond the screen's edge, as a fraction of the width or height that the camera sees.
    private const float ReadyBeyondView = 0.3f;

    // The finest drawing of a mountain consists of several pictures. These are loaded up to this distance beyond the screen's edge, as a
    // fraction of the width or height that the camera sees.
    private const float PiecesReadyBeyondView = 0.2f;

    private const float FadeSeconds = 0.35f;

    private readonly Dictionary<int, Peak> _peaks = [];
    private readonly List<int> _gone = [];

    // The area whose mountains are all in `_peaks`.
    private Area _gathered;
    private bool _isNear;

    private sealed record Peak(StrewnDrawings.Mark Mark, Layer Far, Layer Near)
    {
        /// <summary>
        /// The finest drawing of the mountain, which consists of several pictures; null while the camera is not near enough for it.
        /// </summary>
        public Layer? Pieces { get; set; }
    }

    /// <summary>Loads the pictures that will be needed when the camera shows the area `view`.</summary>
    public void Expect(Area view)
    {
        var pixelsInUnit = Screen.Size.X / MathF.Max(view.Width, 1);
        if (!AreEnlarged(pixelsInUnit, MostEnlarged))
            return;
        foreach (var mark in marks)
        {
            if (!GroundOf(mark).Overlaps(view))
                continue;
            var near = mark with { Sprite = NearOf(mark) };
            if (EnlargedBy(pixelsInUnit, near.Sprite, GroundOf(near)) <= MostEnlarged)
                Assets.Expect(near.Sprite);
            else
                foreach (var piece in PiecesOf(mark))
                    if (GroundOf(mark with { Sprite = piece! }).Overlaps(view))
                        Assets.Expect(piece);
        }
    }

    /// <summary>Updates the drawings for what the camera sees. To be called in each frame.</summary>
    public void Follow()
    {
        var view = CameraManager.Instance.ViewBox2D;
        var pixelsInUnit = Screen.Size.X / MathF.Max(view.Width, 1);
        var isNear = AreEnlarged(pixelsInUnit, _isNear ? MostEnlarged * ReturnsAt : MostEnlarged) || _isNear && !AreThereFromAfar(view);
        if (isNear != _isNear)
        {
            _isNear = isNear;
            _gathered = default;
            fromAfar.SetAlpha(isNear ? 0 : 1);
            if (!isNear)
                End();
        }
        if (!isNear)
            return;
        if (!_gathered.Contains(view.Min) || !_gathered.Contains(view.Max))
            Gather(_gathered = Area.Around(view.Centre, view.Size * (1 + 2 * ReadyBeyondView)));
        foreach (var peak in _peaks.Values)
        {
            ChoosePieces(peak, pixelsInUnit);
            Sharpen(peak, view);
        }
    }

    private static Area GroundOf(StrewnDrawings.Mark mark) => (mark with { Rank = 0 }).Grown(1, 1);

    private static Sprite NearOf(StrewnDrawings.Mark mark) => FieldSprites.Get($"peaks/{mark.Sprite.Name}") ?? mark.Sprite;

    private static IReadOnlyList<Sprite?> PiecesOf(StrewnDrawings.Mark mark) => FieldSprites.GetBook($"peaks/{mark.Sprite.Name}");

    // Whether the coarse drawings, which are made for a distant camera, would be enlarged by more than the factor `most`.
    private bool AreEnlarged(float pixelsInUnit, float most) =>
        marks.Length > 0 && EnlargedBy(pixelsInUnit, marks[0].Sprite, GroundOf(marks[0])) > most;

    // Whether the coarse drawings, which are made for a distant camera, have loaded for all mountains on the screen. After a flight of the
    // camera they may be missing, since only finer ones were needed.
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

    // Returns how many of the screen's pixels a pixel of the drawing takes.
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

    // Creates a drawing of one picture of a mountain, hidden at first. Its rank is 0, since higher ranks make mountains disappear as the
    // camera moves away, and this drawing is only shown while the camera is near.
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
        var isEnlarged =
            EnlargedBy(pixelsInUnit, peak.Near.Sprite, peak.Near.Ground) > (isNearest ? MostEnlarged * ReturnsAt : MostEnlarged);
        if (isEnlarged == isNearest)
            return;
        peak.Pieces?.End();
        peak.Pieces = isEnlarged ? new Layer([.. PiecesOf(peak.Mark).Select(piece => Draw(peak.Mark, piece!))]) : null;
    }

    private void Sharpen(Peak peak, Area view)
    {
        // `peak.Pieces` and `peak.Near` show the same mountain. If `peak.Near` is shown already, `peak.Pieces` appears over it at once,
        // without fading in.
        var isInPieces =
            peak.Pieces?.Come(view, Area.Around(view.Centre, view.Size * (1 + 2 * PiecesReadyBeyondView)), isSoft: !peak.Near.IsWhole)
            == true;
        // The pictures of `peak.Pieces` are loaded first. Until they are all there, none are loaded for `peak.Near`.
        if (isInPieces || peak.Pieces is null)
            peak.Near.Come(view, _gathered, isSoft: true);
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

    /// <summary>
    /// One of the drawings of a mountain, which differ in how fine they are. The finest consists of several pictures, the others of one.
    /// </summary>
    private sealed class Layer(Part[] parts)
    {
        private float _presence;
        private bool _isCovered;

        public Sprite Sprite => parts[0].Sprite;
        public Area Ground => parts[0].Ground;

        /// <summary>Whether the drawing has loaded and has fully faded in, so that it hides the coarser ones below it.</summary>
        public bool IsWhole { get; private set; }

        /// <summary>
        /// Loads the pictures of all parts in the area `soon`, and shows the drawing when those in the area `view` have loaded. To be
        /// called in each frame. Returns `IsWhole`.
        /// </summary>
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

        /// <summary>Hides the drawing while a finer one covers it.</summary>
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
