/*
 * Fills a test map with the player's city, five other cities, a camp, a quarry and two troops, all
 * placed relative to Home. RunStep shows the map and then adds the things, nearly all through
 * Stand, which gives each a sprite, a touch circle and a Piece. From then on the Pieces act alone:
 * input calls select them or set a goal through March, and OnFrame walks them there.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>
/// A map without a server, to try the camera and touches on: `./play --scene MapGallery`. Things are selected by a tap, troops are sent by
/// a drag.
/// </summary>
public sealed class GameStartStep_MapGallery : IGameStartStep
{
    // Cells along each side of the city.
    private const float CityCells = 28;

    private static readonly Vector2 Home = new(4000, 4000);

    /// <summary>
    /// Keeps one handle for each atlas, so that the many lookups by name ask Assets only once.
    /// </summary>
    private readonly Dictionary<string, Asset<Atlas>> _atlases = [];

    public Task<bool> RunStep()
    {
        GameStartStep_TestScene.ShowMap(Home);
        City();
        // Each entry is an offset from Home, a sprite in the atlas `cities` and a banner colour.
        // The touch radius of 9 is half the drawn width of 18.
        foreach (
            var (place, name, side) in (IEnumerable<(Vector2, string, string)>)
                [
                    (new(-62, 34), "Norse-4", "#4d86c6"),
                    (new(70, 12), "Korea-5", "#c9524a"),
                    (new(30, -58), "Egypt-3", "#f3e7cd"),
                    (new(-140, -60), "China-2", "#c9524a"),
                    (new(150, 90), "Greece-5", "#4d86c6"),
                ]
        )
            Stand("city", Sprite("cities", name), Home + place, 18, 9, Color.Parse(side));
        Stand("camp", Sprite("map", "camp-2-1"), Home + new Vector2(38, 30), 9, 5);
        Stand("quarry", Sprite("map", "stone-2"), Home + new Vector2(-34, -32), 9, 5);
        foreach (var (place, who) in (IEnumerable<(Vector2, string)>)[(new(24, -16), "infantry"), (new(-26, 22), "cavalry")])
            Troop(who, Home + place);
        return Task.FromResult(true);
    }

    /// <summary>
    /// Returns null when the atlas has no value, and the object is then made without a picture.
    /// </summary>
    private Sprite? Sprite(string atlas, string name)
    {
        if (!_atlases.TryGetValue(atlas, out var held))
            _atlases[atlas] = held = Assets.Get<Atlas>(atlas);
        return held.Value?.Sprite(name);
    }

    // Makes the player's city. Its sprites have no size set, since they fit the city's cells as they are.
    private void City()
    {
        var city = new SceneObject("MyCity") { Position = new Vector3(Home, 0) };
        city.Add<MyCity>();
        // The circles carry CameraManager's tags and its city layer. Their radii come to 19.6 and
        // 11.2.
        foreach (
            var (tag, radius) in (IEnumerable<(string, float)>)
                [(CameraManager.OuterTag, CityCells * 0.7f), (CameraManager.InnerTag, CityCells * 0.4f)]
        )
            new SceneObject(tag, city) { Tag = tag, Layer = Layers.Named(CameraManager.CityCameraLayer) }
                .Add<AreaCircle>()
                .Radius = radius;
        string[] kinds =
        [
            "Temple",
            "Academy",
            "InfantryTraining-2",
            "Storehouse-2",
            "Hospital-1",
            "ArcheryTraining-2",
            "Orchard-2",
            "House-1",
            "Quarry-1",
            "LumberMill-2",
            "Pub-1",
            "House-2",
        ];
        // Lays 7 by 7 lots of four cells each. Every lot gets ground, but only some get a
        // building.
        for (var x = 0; x < CityCells; x += 4)
        for (var y = 0; y < CityCells; y += 4)
        {
            // The middle of the lot, counted from the city's centre: for x = 12 it is 12 + 2 - 14
            // = 0, so lot (12, 12) lies exactly on Home.
            var place = Cell(x + 2 - CityCells / 2, y + 2 - CityCells / 2);
            new SceneObject("ground", city) { LocalPosition = place }.Add(
                new WorldSprite { Sprite = Sprite("city", "ground"), SortingOrder = -100 }
            );
            // Numbers the lots from 0 to 48. Those divisible by 3 are built on, 17 in all, and the
            // middle lot, number 24, gets the temple. The others pick from `kinds` without its
            // first entry: lot 3 takes entry 4, `Hospital-1`.
            var index = x / 4 * 7 + y / 4;
            var name = x == 12 && y == 12 ? "Temple-3" : kinds[1 + index % (kinds.Length - 1)];
            if (index % 3 != 0 && name != "Temple-3")
                continue;
            Stand(name, Sprite("buildings-Greece-3", name), Home + MathUtil.SwizzleXY(place), 0, 1.3f, null, city);
        }

        // Projects cells onto a diamond grid that is twice as wide as high: cell (2, 0) lies one
        // CellSize to the right and half of one up.
        static Vector3 Cell(float x, float y) => new((x - y) * WorldUtil.CellSize / 2, (x + y) * WorldUtil.CellSize / 4, 0);
    }

    /// <summary>
    /// Makes something that can be touched. `place` is a position on the map even when there is a
    /// parent. The object is filled while detached, so it enters the scene with its components and
    /// radius already set.
    /// </summary>
    private static Piece Stand(
        string name,
        Sprite? sprite,
        Vector2 place,
        float width,
        float radius,
        Color? side = null,
        SceneObject? parent = null
    )
    {
        var one = SceneObject.Detached(name);
        one.Position = new Vector3(place, 0);
        one.Add(
            new WorldSprite
            {
                Sprite = sprite,
                Size = new Vector2(width, 0),
                Banner = side,
            }
        );
        one.Add<AreaCircle>().Radius = radius;
        var piece = one.Add<Piece>();
        piece.Radius = radius;
        one.Place(parent, parent is null ? Runtime.Current.Scenes.Active : null);
        // Set again after the parent is known, so that the piece ends at `place` on the map and
        // not at an offset from the parent.
        if (parent is not null)
            one.Position = new Vector3(place, 0);
        return piece;
    }

    /// <summary>
    /// The troop's own object has no sprite, only the touch circle. Its eight figures are children
    /// and so move along with it.
    /// </summary>
    private void Troop(string who, Vector2 place)
    {
        var troop = Stand(who, null, place, 0, 4);
        troop.IsTroop = true;
        for (var i = 0; i < 8; i++)
        {
            var figure = new SceneObject("figure", troop.Owner)
            {
                LocalPosition = new Vector3(i % 4 * 1.5f - 2.2f, i / 4 * 1.3f - 0.6f, 0),
                LocalScale = new Vector3(2.4f),
            };
            figure.Add(new WorldSprite { Banner = Color.Parse("#5aa05a") });
            figure
                .Add(new FlipBook { StartsAnywhere = true, Interval = 0.12 })
                .Show([.. Enumerable.Range(0, 6).Select(frame => Sprite("troops", $"{who}-walk-2-{frame}"))]);
        }
    }

    private sealed class MyCity : Component, IViewedCity
    {
        public bool IsMine => true;
    }

    /// <summary>A place or a troop that can be touched. Troops walk to where they are dropped.</summary>
    private sealed class Piece : Component, IInputReceiver, IInputProcessable, ICameraFocusable
    {
        // Map units a second.
        private const float Speed = 14;

        /// <summary>
        /// Where the troop is walking to, or null while it stands.
        /// </summary>
        private Vector2? _goal;
        /// <summary>
        /// The line drawn for the current march. A new order during the march reuses it, and
        /// arrival lets go of it.
        /// </summary>
        private SpatialPathUI? _path;

        /// <summary>
        /// Used both for touches and as the distance at which troops sent to this piece halt.
        /// </summary>
        public float Radius;
        public bool IsTroop { get; set; }

        public float GetPickPriority(Vector2 fieldPoint) => Vector2.DistanceSquared(fieldPoint, GetWorldPosition());

        /// <summary>
        /// The piece is its own proxy, which is why OnDrop can find the grabbed troops with
        /// `OfType&lt;Piece&gt;`.
        /// </summary>
        public IInputProcessable CreateProxy() => this;

        public long GetIdentification() => Owner.Id;

        public long GetObjectId() => Owner.Id;

        public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position);

        public float GetVisualRadius() => Radius;

        public bool IsGrabbableAtBeginTouch() => IsTroop;

        public bool IsDroppable() => IsTroop;

        public void OnGrab() => SpatialUIManager.Instance.ShowSelectorUI(this);

        public void OnReleaseGrab() => SpatialUIManager.Instance.HideSelectorUI(this);

        public void OnDeselect() => SpatialUIManager.Instance.HideSelectorUI(this);

        /// <summary>
        /// With radius 0 the troop walks to the point itself.
        /// </summary>
        public void OnDropTo(Vector2 worldPosition) => March(worldPosition, 0);

        public IInputProcessable OnSelect2(Vector2 screenPosition)
        {
            SpatialUIManager.Instance.ShowSelectorUI(this);
            return this;
        }

        /// <summary>
        /// Runs on the piece that is dropped on, and sends the grabbed troops to its edge. A troop
        /// among them that is the target itself stays where it is.
        /// </summary>
        public bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab)
        {
            foreach (var troop in grab.OfType<Piece>())
                if (troop != this)
                    troop.March(GetWorldPosition(), Radius);
            return true;
        }

        protected override void OnFrame()
        {
            if (_goal is not { } goal)
                return;
            var way = goal - GetWorldPosition();
            // Less than half a unit away counts as arrived; the troop is not moved onto the exact
            // goal.
            if (way.Length() < 0.5f)
            {
                _goal = null;
                _path?.ClearAndKeep().Forget();
                _path = null;
            }
            else
                Owner.Position += new Vector3(Geometry.Direction(way), 0) * MathF.Min(way.Length(), Speed * TimeUtil.DeltaTime);
        }

        private void March(Vector2 place, float radius)
        {
            // Stops `radius` short of the place, on the side the troop comes from: from (0, 0) to
            // (100, 0) with radius 9, the goal is (91, 0).
            _goal = place - Geometry.Direction(place - GetWorldPosition()) * radius;
            _path ??= SpatialUIManager.Instance.GetPathRender(ERelationship.Me);
            _path?.DrawPath([GetWorldPosition(), place], radius, withFade: true);
        }
    }
}
