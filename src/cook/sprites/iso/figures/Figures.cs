using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Makes the people, beasts and engines that march over the map and walk through the city.</summary>
public static partial class Figures
{
    // Magenta, which the game replaces with the colour of the owner's side.
    internal static readonly SKColor Side = new(255, 0, 255);
    private static readonly SKColor Steel = Tones.Parse("#c9d1dd");
    private static readonly SKColor Iron = Tones.Parse("#8d95a5");
    private static readonly SKColor Wood = Tones.Parse("#a0703f");
    private static readonly SKColor Leather = Tones.Parse("#7a5433");
    private static readonly SKColor Gold = Tones.Parse("#f0bb3e");
    private static readonly SKColor Bone = Tones.Parse("#f8efd9");
    private static readonly SKColor Dark = Tones.Parse("#2a2530");
    private static readonly SKColor White = Tones.Parse("#ffffff");

    // Lays a beast on its side, so that its back and the cloth on it are seen.
    private static readonly Matrix4x4 OnItsSide = Matrix4x4.CreateRotationY(-0.7f) * Matrix4x4.CreateTranslation(0, 0, -4);

    // How far a rider or an engine is turned aside at least when it comes straight towards the viewer, in eighths of a turn.
    private const float LeastTurn = 0.66f;

    // How far a rider or an engine is turned aside at least when it moves straight away from the viewer, in eighths of a turn. A rider's
    // cape hides more of his horse then.
    private const float LeastTurnAway = 0.86f;

    // How far a wagon is turned aside at least when it moves straight away from the viewer, in eighths of a turn. Both the wagon's open end
    // and the legs of its horse are seen.
    private const float LeastWagonsTurn = 1.15f;

    // How far a horse that rears turns about its hind hooves, in radians. Its rider turns by half of that.
    private const float RearingAngle = 0.72f;

    // How far the hind hooves are ahead of the horse's middle, in units.
    private const float HindHooves = -5;

    // The direction in which a rearing horse looks, in eighths of a turn. It is seen best from this side.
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
            // There are three pictures of fallen riders. One rider has his horse beside him, and those of the others have run away.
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
                    Matrix4x4.CreateRotationX(-joy * RearingAngle / 2)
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
        * Matrix4x4.CreateRotationX(joy * RearingAngle)
        * Matrix4x4.CreateTranslation(0, HindHooves, 0);

    // Returns the direction in which a figure looks, in eighths of a turn from straight up the map. Seen straight from the front or from
    // behind, a rider would hide his horse, and a wagon or an engine would have no length, so these are turned aside a little.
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
