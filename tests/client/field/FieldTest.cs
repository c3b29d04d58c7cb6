/*
 * Builds the field, camera and touch input that map tests share, and gives them helpers to aim the
 * camera, move fingers and put touchable objects on the ground. The constructor loads the
 * settings, enters the field and runs two frames, so a test starts with a camera that is already
 * in place. Objects made by Put answer the input system's questions from fields the test sets, and
 * write what happens to them into the shared `Events` list, which keeps the order across several
 * objects.
 */
using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth.Tests;

/// <summary>
/// Shows the map without a window: the camera looks at the middle of the world from 400 units away, and the test moves the fingers.
/// </summary>
public abstract class FieldTest : ClientTest
{
    protected static readonly Vector2 Centre = new(4000, 4000);
    /// <summary>
    /// Half of 1280 by 720, the screen size these tests reckon with.
    /// </summary>
    protected static readonly Vector2 Middle = new(640, 360);

    protected FieldTest()
    {
        Load<CameraSettingResource>();
        Load<LODViewResource>();
        Load<SpecialUIResource>();
        Camera.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, true, true));
        Look(Centre, 400);
        // Reading the instance is done for its effect alone: the input manager exists before the
        // first frames run.
        _ = NewInputManager.Instance;
        Runtime.Step(2);
    }

    protected static CameraManager Camera => CameraManager.Instance;
    protected static NewInputManager Input => NewInputManager.Instance;
    protected static FieldObjectTouchManager Touches => FieldObjectTouchManager.Instance;

    /// <summary>
    /// The way back from `Seen`: one turns a screen point into a place on the map, the other a
    /// place at height 0 into a screen point. Both depend on where the camera is at the moment of
    /// the call.
    /// </summary>
    protected static Vector2 Ground(Vector2 screenPoint) => MathUtil.SwizzleXY(Camera.ScreenToFieldPoint(screenPoint));

    protected static Vector2 Seen(Vector2 place) => Camera.FieldToScreenPoint(new Vector3(place, 0));

    /// <summary>
    /// Runs one frame after the jump, so that what the camera works out per frame, such as a lift
    /// beside a city, can already have changed the distance asked for.
    /// </summary>
    protected void Look(Vector2 place, float distance)
    {
        Camera.DistanceFromViewPoint = distance;
        Camera.SetViewPointOnField(place, teleport: true);
        Runtime.Step();
    }

    /// <summary>Moves a finger that is down in even steps, one a frame.</summary>
    protected void Drag(Vector2 from, Vector2 to, int frames = 10, int finger = 0)
    {
        // Counts from 1 because the finger already rests at `from`, and ends exactly on `to`: 10
        // frames over 100 pixels give 10, 20 and so on up to 100. Putting the finger down and
        // lifting it is left to the caller.
        for (var i = 1; i <= frames; i++)
        {
            Fingers.Move(Vector2.Lerp(from, to, i / (float)frames), finger);
            Runtime.Step();
        }
    }

    protected Thing Put(string name, Vector2 place, bool isTroop = false, float radius = 5) => new(this, name, place, isTroop, radius);

    /// <summary>
    /// Puts the player's city into the middle of the world. Within `outer` units of it the camera comes nearer, and within `inner` units it
    /// looks into the city.
    /// </summary>
    protected static MyCity PutCity(float outer, float inner)
    {
        var city = SceneObject.Detached("City");
        city.Position = new Vector3(Centre, 0);
        var view = city.Add<MyCity>();
        // Both circles hang on the city before it is placed, so it enters the scene complete. The
        // camera tells them apart by tag, and `outer` has to be the larger radius.
        foreach (var (tag, radius) in (IEnumerable<(string, float)>)[(CameraManager.OuterTag, outer), (CameraManager.InnerTag, inner)])
        {
            var circle = SceneObject.Detached(tag);
            (circle.Tag, circle.Layer) = (tag, Layers.Named(CameraManager.CityCameraLayer));
            circle.Add<AreaCircle>().Radius = radius;
            circle.SetParent(city, false);
        }
        city.Place(null, Runtime.Current.Scenes.Active);
        return view;
    }

    protected sealed class MyCity : Component, IViewedCity
    {
        public bool IsMine => true;
    }

    /// <summary>
    /// The asset is looked up by the bare name of its type, so renaming a settings class without
    /// its asset makes the constructor fail here.
    /// </summary>
    private static void Load<T>()
        where T : AssetSingleton<T>, new() => Assets.Get<T>(typeof(T).Name).Value!.Initialize();

    /// <summary>An object that can be touched, and that adds to `Events` what is done to it.</summary>
    protected internal sealed class Thing : IInputProcessable, ICameraFocusable
    {
        private readonly FieldTest _test;
        private readonly string _name;
        private readonly long _id;

        public Thing(FieldTest test, string name, Vector2 place, bool isTroop, float radius)
        {
            (_test, _name, IsTroop, Place, Radius) = (test, name, isTroop, place, radius);
            var view = SceneObject.Detached(name);
            view.Position = new Vector3(place, 0);
            view.Add<AreaCircle>().Radius = radius;
            // The receiver gets its owner before the view enters the scene, since picking goes
            // through it to reach this object.
            view.Add<Receiver>().Thing = this;
            view.Place(null, Runtime.Current.Scenes.Active);
            _id = view.Id;
            View = view;
        }

        public SceneObject View { get; }
        /// <summary>
        /// Setting this moves what the object reports and how it is picked, but not the view or its
        /// circle, which stay where the constructor put them. The same holds for `Radius`.
        /// </summary>
        public Vector2 Place { get; set; }
        public float Radius { get; set; }
        public bool IsTroop { get; }
        /// <summary>
        /// These flags are the answers given to the input system. A new object can be neither
        /// grabbed nor dropped; a test switches on what it needs.
        /// </summary>
        public bool GrabbableAtBeginTouch;
        public bool GrabbableAtLongpressed;
        public bool Droppable;
        public bool IsGround;
        public bool MovableAtGrabbed;
        public bool CancelSelectionOnDblTouch = true;
        public bool IgnoreSelectRotation;
        public bool DblTouch;
        public IInputProcessable[] Others { get; set; } = [];

        bool IInputProcessable.IsGround => IsGround;

        bool IInputProcessable.IsGrabbableAtBeginTouch() => GrabbableAtBeginTouch;

        bool IInputProcessable.IsGrabbableAtLongpressed() => GrabbableAtLongpressed;

        bool IInputProcessable.IsCancelSelectionOnDblTouch() => CancelSelectionOnDblTouch;

        bool IInputProcessable.IsIgnoreSelectRotation() => IgnoreSelectRotation;

        bool IInputProcessable.CanDblTouch() => DblTouch;

        bool IInputVisualizableProxy.IsDroppable() => Droppable;

        bool IInputVisualizableProxy.IsMovableAtGrabbed() => MovableAtGrabbed;

        public long GetIdentification() => _id;

        public long GetObjectId() => _id;

        public EFieldObjectType GetObjectType() => IsTroop ? EFieldObjectType.UserTroop : EFieldObjectType.City;

        public Vector2 GetWorldPosition() => Place;

        public float GetVisualRadius() => Radius;

        public IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => Others;

        public void OnPrepareGrab() => Did("prepare");

        public void OnGrab() => Did("grab");

        public void OnReleaseGrab() => Did("release");

        public void OnDeselect() => Did("deselect");

        /// <summary>
        /// Moves the object without an entry in `Events`, as a drag would otherwise add one for
        /// each step.
        /// </summary>
        public void OnMove(Vector2 worldPosition, Vector2 deltaScreen) => Place = worldPosition;

        public void OnDropTo(Vector2 worldPosition) => Did($"to({worldPosition.X:0},{worldPosition.Y:0})");

        public void OnDroppingTargetOut() => Did("out");

        public void OnDroppingTargetIn(IReadOnlyList<IInputVisualizableProxy> grab)
        {
            // Hovering may report the same target frame after frame, so a repeated "in" is
            // dropped. Any other event in between, even one of another object, lets it be written
            // again.
            if (_test.Events.LastOrDefault() != $"{_name}.in")
                Did("in");
        }

        public IInputProcessable OnSelect2(Vector2 screenPoint)
        {
            Did("select");
            return this;
        }

        public bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab)
        {
            // Notes how many objects were dropped, so two troops read as "takes2", and the `true`
            // accepts them.
            Did($"takes{grab.Count}");
            return true;
        }

        private void Did(string what) => _test.Events.Add($"{_name}.{what}");

        private sealed class Receiver : Component, IInputReceiver
        {
            public Thing Thing = null!;

            /// <summary>
            /// The squared distance to where the object says it is: 0 on the spot, 25 at five units
            /// away.
            /// </summary>
            public float GetPickPriority(Vector2 fieldPoint) => Vector2.DistanceSquared(Thing.Place, fieldPoint);

            public IInputProcessable CreateProxy() => Thing;
        }
    }
}
