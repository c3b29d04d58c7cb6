/*
 * Checks which areas of the screen PictureChanges wants drawn anew when one picture follows
 * another. Changed fills the shared list, calls Find and answers the areas; since _changes
 * remembers the picture before, the order of calls within a test matters, and the first call just
 * sets the base. Areas are made of squares of 64 pixels, counted from the upper edge.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class PictureChangeTests
{
    private readonly DrawList _list = new();
    private readonly PictureChanges _changes = new();
    private readonly Texture _ground = new(1, 1),
        _figure = new(1, 1);

    [Fact]
    public void Only_what_shows_where_something_has_changed_is_drawn_anew()
    {
        // With nothing to compare to, the whole screen is new. Twelve rows of 64 make 768, so the
        // lowest reaches to -48.
        Assert.Equal([new Area(0, -48, 1280, 768)], Changed(() => Town(figure: 300)));
        Assert.Equal(4 * 6, _changes.Indices.Length);

        Assert.Empty(Changed(() => Town(figure: 300)));

        // Where it was and where it is now, with the ground below but not the house elsewhere.
        Assert.Equal([new Area(256, 272, 128, 64)], Changed(() => Town(figure: 330)));
        // The figure leaves the square from 256 to 320 and enters the next, up to 384. Two quads
        // touch these, the ground and the figure; the pair at 1000 is left out.
        Assert.Equal(2 * 6, _changes.Indices.Length);

        Assert.Equal([new Area(320, 272, 64, 64)], Changed(() => Town(figure: null)));

        void Town(float? figure)
        {
            Add(_ground, 0, 0, 1280, 720);
            if (figure is { } place)
                Add(_figure, place, 300, 20, 20);
            Add(_figure, 1000, 100, 20, 20);
            Add(_figure, 1000, 110, 20, 20);
        }
    }

    [Fact]
    public void Things_that_change_places_in_the_order_are_drawn_anew()
    {
        // Both quads cover the same pixels and just their colours trade places, so a comparison
        // that ignores order would find no change.
        Changed(() => Pile(isFigureAbove: true));
        Assert.NotEmpty(Changed(() => Pile(isFigureAbove: false)));

        void Pile(bool isFigureAbove)
        {
            var colours = isFigureAbove ? (Color.White, Color.Black) : (Color.Black, Color.White);
            Add(_figure, 100, 100, 20, 20, colours.Item1);
            Add(_figure, 100, 100, 20, 20, colours.Item2);
        }
    }

    /// <summary>
    /// The solid area spans 200 to 900, or -150 to 550 with its left part off the screen. Either
    /// way it hides the figure at 300 and at 350.
    /// </summary>
    [Theory]
    [InlineData(200)]
    [InlineData(-150)]
    public void What_moves_below_something_solid_changes_nothing(float left)
    {
        Changed(() => Window(figure: 300));
        Assert.Empty(Changed(() => Window(figure: 350)));

        void Window(float figure)
        {
            Add(_figure, figure, 300, 20, 20);
            // Hide comes after the figure and before the ground that does the covering, so it
            // applies to what is already in the list.
            _list.Hide(new Area(left, 200, 700, 600));
            Add(_ground, left, 200, 700, 600);
        }
    }

    private Area[] Changed(Action draw)
    {
        _list.Begin(new Vector2(1280, 720));
        draw();
        _changes.Find(_list, Color.Black);
        // Parts whose run has no indices carry the changed areas in Clip; the others are left out
        // here.
        return [.. _changes.Parts.Where(static part => part.Run.IndexCount == 0).Select(static part => part.Clip)];
    }

    private void Add(Texture texture, float x, float y, float width, float height, Color? colour = null)
    {
        _list.Quad(
            texture,
            At(x, y),
            At(x, y + height),
            At(x + width, y + height),
            At(x + width, y),
            new Area(0, 0, 1, 1),
            (colour ?? Color.White).Packed
        );

        Vector4 At(float left, float bottom) => _list.FromPixels(new Vector2(left, bottom));
    }
}
