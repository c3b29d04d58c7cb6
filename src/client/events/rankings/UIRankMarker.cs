namespace Verdanth;

/// <summary>A medal for the first three places, and a plain text for all others.</summary>
public sealed class UIRankMarker : Component
{
    private List<SceneObject> _medals = [];
    private SceneObject? _plain;
    private Label? _text;

    public void Show(int place, string text)
    {
        foreach (var (index, medal) in _medals.Index())
            medal.Active = place == index + 1;
        _plain.SetActiveSafe(place < 1 || place > _medals.Count);
        _text.SetTextSafe(text);
    }
}
