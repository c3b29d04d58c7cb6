namespace Verdanth;

/// <summary>A commander's grade as a row of stars. When the row is full, further grades fill it again with another kind of star.</summary>
public sealed class UICommanderGrade : UIWidget
{
    private List<Picture> _grades = [];

    // The pictures of a star: empty, for the first filling of the row, for the second, and so on.
    private List<Sprite> _starSprites = [];

    /// <summary>Returns the star that this grade fills.</summary>
    public SceneObject GetStar(int grade) => _grades[Math.Max(0, grade - 1) % _grades.Count].Owner;

    public void Set(int grade)
    {
        var (rounds, rest) = Math.DivRem(grade, _grades.Count);
        for (var i = 0; i < _grades.Count; i++)
            _grades[i].Sprite = _starSprites[Math.Clamp(i < rest ? rounds + 1 : rounds, 0, _starSprites.Count - 1)];
    }
}
