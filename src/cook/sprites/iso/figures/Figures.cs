using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>The people, beasts and engines that march over the map and walk through the city.</summary>
public static partial class Figures
{
    // Takes the colour of the owner's side when the game draws it.
    internal static readonly SKColor Side = new(255, 0, 255);
    private static readonly SKColor Steel = Tones.Parse("#c9d1dd");
    private static readonly SKColor Iron = Tones.Parse("#8d95a5");
    private static readonly SKColor Wood = Tones.Parse("#a0703f");
    private static readonly SKColor Leather = Tones.Parse("#7a5433");
    private static readonly SKColor Gold = Tones.Parse("#f0bb3e");
    private static readonly SKColor Bone = Tones.Parse("#f8efd9");
    private static readonly SKColor Dark = Tones.Parse("#2a2530");
    private static readonly SKColor White = Tones.Parse("#ffffff");

    // Of a beast that has fallen one sees the back and a side, with the cloth on them; a man shows his face.
    private static readonly Matrix4x4 OnItsSide = Matrix4x4.CreateRotationY(-0.7f) * Matrix4x4.CreateTranslation(0, 0, -4);

    // In eighths of a turn, from straight away or towards the viewer. From behind a rider's cape hides more of his horse.
    // Of a wagon one sees the open end, and the horse before it with its legs.
    private const float LeastTurn = 0.66f;
    private const float LeastTurnAway = 0.86f;
    private const float LeastWagonsTurn = 1.15f;

    // A horse that rears turns by so much about its hind hooves, its rider by half of that.
    private const float Rearing = 0.72f;
    private const float HindHooves = -5;

    // From the side one sees it best.
    private const float RearingFacing = 2.45f;

    private static Vector3 V(float right, float forward, float up) => new(right, forward, up);

    private static readonly float[] BothSides = [-1, 1];

    public static Model Make(Dress dress)
    {
        var action = dress.Text("action", "idle");
        var motion = new Motion(action, (int)dress.Number("frame", 0), (int)dress.Number("frames", Motion.UsualLength(action)));
        var model = new Model(FindFacing(dress, motion))
        {
            Size = dress.Number("scale", 1),
            Bold = dress.Number("bold", 1),
            Points = dress.Number("pixels", 0),
            Piece = dress.Text("piece", ""),
        };
        switch (dress.Text("body", "man"))
        {
            case "man":
                Man(model, dress, motion, seated: false);
                break;
            case "rider" when motion.Sits:
                Man(model, dress, motion, seated: false);
                break;
            // One horse of three lies beside its rider, the others have run away.
            case "rider" when motion.LiesOnHisFace || motion.LiesOnHisSide:
                Man(model, dress, motion, seated: false);
                break;
            case "rider" when motion.Lies:
                model.Frame = OnItsSide;
                Beast(model, dress, motion);
                model.Frame = Matrix4x4.CreateTranslation(18, -12, 0);
                Man(model, dress, motion, seated: false);
                break;
            case "rider":
                var isCamel = dress.Text("beast", "horse") == "camel";
                var joy = isCamel ? 0 : motion.Joy;
                var rears = Rears(joy);
                model.Frame = rears;
                Beast(model, dress, motion);
                var saddle = isCamel ? 15f : 9.4f;
                model.Frame =
                    Matrix4x4.CreateRotationX(-joy * Rearing / 2)
                    * Matrix4x4.CreateTranslation(0, -1.5f, saddle + motion.Canter * CanterHeight)
                    * rears;
                Man(model, dress, motion, seated: true);
                break;
            case "beast":
                Beast(model, dress, motion);
                break;
            case "catapult":
                model.Frame = motion.Lies ? Matrix4x4.CreateRotationX(-0.45f) * Matrix4x4.CreateTranslation(0, 0, 5) : model.Frame;
                Catapult(model, motion);
                break;
            case "wagon":
                Wagon(model, dress, motion);
                break;
            case "rock":
                Rock(model, dress, motion);
                break;
            case "ogre":
                Ogre(model, dress, motion);
                break;
            case "dragon":
                Dragon(model);
                break;
            case var other:
                throw new FormatException($"there is no body '{other}'");
        }
        return model;
    }

    private static Matrix4x4 Rears(float joy) =>
        Matrix4x4.CreateTranslation(0, -HindHooves, 0)
        * Matrix4x4.CreateRotationX(joy * Rearing)
        * Matrix4x4.CreateTranslation(0, HindHooves, 0);

    // Straight from before or behind, a rider hides his horse, and a wagon or an engine has no length: there they turn a little aside.
    private static float FindFacing(Dress dress, Motion motion)
    {
        var facing = dress.Number("facing", 4);
        return dress.Text("body", "man") switch
        {
            "dragon" => dress.Number("facing", DragonsFacing),
            "wagon" => Math.Clamp(facing, LeastWagonsTurn, 4 - LeastTurn),
            "rider" when motion.Cheers => RearingFacing,
            "rider" or "catapult" when !motion.Sits => Math.Clamp(facing, LeastTurnAway, 4 - LeastTurn),
            _ => facing,
        };
    }
}
