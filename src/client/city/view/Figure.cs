using Engine;
using NetworkMessage;

namespace Verdanth;

/// Somebody in the city: walks, works, drills or stands.
public sealed class Figure : Component
{
    // Seconds a picture.
    private const double StrikeSeconds = 0.12, WalkSeconds = 0.1, IdleSeconds = 0.5;

    [Required] private WorldSprite _sprite = null!;
    [Required] private FlipBook _book = null!;

    /// As in the atlas `troops`.
    public string Who = "farmer";
    public string Action = "idle";

    /// 0 looks up the map, and so on clockwise.
    public int Facing = 3;

    public void Play(string action, int facing)
    {
        (Action, Facing) = (action, facing);
        Show();
    }

    protected override void OnActivated() => Show();

    private void Show()
    {
        // Those who look to the left are the others, mirrored.
        _sprite.Mirror = Facing > 4;
        _sprite.Banner = BuildingResource.Instance?.GetBuildingRelationshipColor(FindAbove<Village>()?.Relationship ?? ERelationship.Me);
        _book.Interval = Action switch { "strike" => StrikeSeconds, "walk" => WalkSeconds, _ => IdleSeconds };
        _book.Show(Runtime.Part<Books>().Of(Who, Action, Facing > 4 ? 8 - Facing : Facing));
    }

    /// Shared by all who do the same.
    private sealed class Books : RuntimePart
    {
        private readonly Dictionary<(string, string, int), Sprite?[]> _books = [];
        private Asset<Atlas>? _atlas;

        public Sprite?[] Of(string who, string action, int facing)
        {
            if (_books.TryGetValue((who, action, facing), out var book)) return book;
            _atlas ??= Assets.Get<Atlas>("troops");
            var pictures = new List<Sprite?>();
            while (_atlas.Value?.Sprite($"{who}-{action}-{facing}-{pictures.Count}") is { } picture) pictures.Add(picture);
            return _books[(who, action, facing)] = [.. pictures];
        }
    }
}
