using System.Numerics;
using Engine;
using SkiaSharp;
using Xunit;

namespace Tests.Play;

/// <summary>A renderer in software keeps the full size of a page of pictures only as long as something is drawn so large.</summary>
public class PageSizeTests() : PlayTest(start: static options => Runtime.Start(options))
{
    // Half as many pixels would blur an edge by ten times that.
    private const int MostApart = 8;

    [Fact]
    public void A_page_gives_up_its_full_size_while_it_is_drawn_small_and_is_as_sharp_again()
    {
        var root = new SceneObject("Canvas");
        root.Add<Canvas>();
        var picture = new SceneObject("Picture", root).Add<Picture>();
        picture.Sprite = Assets.Get<Sprite>("icons/food").Value;
        var atlas = Assets.Get<Atlas>("icons").Value!;

        picture.Rect.Extra = new Vector2(400);
        Wait(0.1);
        var (all, sharp) = (atlas.Bytes, Pixels("first"));

        picture.Rect.Extra = new Vector2(20);
        Wait(10);
        Assert.True(atlas.Bytes < all / 2, $"It still takes {atlas.Bytes} of {all} bytes");

        picture.Rect.Extra = new Vector2(400);
        Wait(0.1);
        // By now its empty corners are left out, which moves its edges by a hair.
        Assert.All(sharp.Zip(Pixels("again")), static pair => Assert.InRange(pair.First - pair.Second, -MostApart, MostApart));
    }

    private byte[] Pixels(string name)
    {
        using var picture = SKBitmap.Decode(Picture("page-size-" + name));
        return picture.Bytes;
    }
}
