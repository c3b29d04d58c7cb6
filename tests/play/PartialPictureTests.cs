/*
 * Scatters 80 overlapping pictures over a canvas, changes a few between steps, and compares the
 * window with a second picture taken after the drawing shader is refreshed. Nothing is changed
 * between the two pictures, so a difference in their bytes comes from how they were drawn. `Add`
 * and `Change` draw from one random sequence, so the order of calls decides the whole scene.
 */
using System.Numerics;
using Engine;
using SkiaSharp;
using Xunit;

namespace Tests.Play;

/// <summary>A renderer in software draws only what has changed since the last picture.</summary>
public class PartialPictureTests() : PlayTest(start: static options => Runtime.Start(options))
{
    /// <summary>
    /// The fixed seed gives each run the same changes, so a failing round can be played again.
    /// </summary>
    private readonly Random _random = new(5);

    [Fact]
    public void What_was_drawn_in_parts_looks_as_if_it_were_drawn_at_once()
    {
        var root = new SceneObject("Canvas");
        root.Add<Canvas>();
        var pictures = Enumerable.Range(0, 80).Select(_ => Add(root)).ToArray();
        for (var round = 0; round < 8; round++)
        {
            for (var step = 0; step < 10; step++)
            {
                for (var i = 0; i < 4; i++)
                    Change(pictures[_random.Next(pictures.Length)]);
                Runtime.Step();
            }
            var inParts = Pixels("in-parts");
            Assets.Refresh("shaders/draw.frag");
            Assert.True(inParts.AsSpan().SequenceEqual(Pixels("at-once")), $"The pictures of round {round} differ");
        }
    }

    private Picture Add(SceneObject root)
    {
        var picture = new SceneObject("Picture", root).Add<Picture>();
        picture.Solid = true;
        Change(picture);
        return picture;
    }

    private void Change(Picture picture)
    {
        picture.Color = new Color(_random.NextSingle(), _random.NextSingle(), _random.NextSingle(), _random.Next(2) == 0 ? 1 : 0.5f);
        picture.Owner.Active = _random.Next(5) > 0;
        // About half stay upright: 0 * 217 gives 0 degrees, 1 * 217 gives 217.
        picture.Owner.LocalAngles = new Vector3(0, 0, _random.Next(2) * _random.Next(360));
        picture.Rect.Extra = new Vector2(_random.Next(1, 300), _random.Next(1, 300));
        picture.Rect.Offset = new Vector2(_random.Next(-640, 640), _random.Next(-360, 360));
        // Only an opaque picture may claim to hide what lies beneath; at alpha 0.5 it gets null.
        picture.HidesWithin = picture.Color.A == 1 ? 0 : null;
    }

    private byte[] Pixels(string name)
    {
        using var picture = SKBitmap.Decode(Picture("partial-" + name));
        return picture.Bytes;
    }
}
