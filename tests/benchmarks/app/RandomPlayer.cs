/*
 * Plays the game at random: each call of Act chooses one kind of input, sends it, and lets the
 * runtime go on for a random while. Choices come from one seeded generator, so a seed gives the
 * same run only as long as the game also behaves the same, for what can be pressed depends on its
 * state. Doing is set before the input is sent, so a fault that breaks out during it is told with
 * the right act.
 */
using System.Numerics;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>Presses, drags and types whatever can be, mostly what lies on top.</summary>
internal sealed class RandomPlayer(Runtime runtime, int seed)
{
    private const double Step = 0.2;

    // A tap there would end the hour.
    private const string WayOut = "UISimpleExitPopup";

    /// <summary>
    /// Text that input fields may stumble over, such as a negative number, one of twenty digits
    /// that is too large for 64 bits, a format placeholder and a tag that is left open.
    /// </summary>
    private static readonly string[] Words =
    [
        "Gareth",
        "12",
        "-1",
        "99999999999999999999",
        "<b>{0}</b>",
        "<color=#",
        "가나다 라",
        "\u202e\u0301\U0001f469\u200d\U0001f680",
        " ",
        "%s'\"\\",
    ];

    private readonly Random _random = new(seed);

    public string Doing { get; private set; } = "starts";

    public void Act()
    {
        var place = new Vector2(_random.NextSingle(), _random.NextSingle()) * Screen.Size;
        var isLeaving = UIManager.IsCreated && UIManager.Instance?.GetLastOpenedPopup()?.PopupNode?.Id == WayOut;
        // Of 20 draws 10 press, 3 tap the world, 3 drag, 2 turn the wheel and 2 go back. The value
        // 20 is never drawn and falls to the default, so the question whether to quit is answered
        // with Escape.
        switch (isLeaving ? 20 : _random.Next(20))
        {
            case < 10:
                PressSomething(place);
                break;
            case < 13:
                TapWorld(place);
                break;
            case < 16:
                Drag(place);
                break;
            case < 18:
                Doing = $"wheel {place}";
                InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = place, Amount = new Vector2(0, _random.Next(-3, 4)) });
                break;
            default:
                Doing = "back";
                Keys.Press(Key.Escape);
                break;
        }
        // Three times in four the pause is 0.05 to 0.65, otherwise up to 4.05, so acts fall both
        // into running animations and after them.
        runtime.Run(0.05 + _random.NextDouble() * (_random.Next(4) == 0 ? 4 : 0.6), Step);
    }

    private void PressSomething(Vector2 place)
    {
        var all = Touchable().ToArray();
        if (all.Length > 0 && _random.Next(8) > 0)
        {
            var target = all[_random.Next(all.Length)];
            Doing = $"press {target.Path}";
            Fingers.Tap(target);
            if (target.Find<TextField>() is null)
                return;
            runtime.Step(3);
            Keys.Type(Words[_random.Next(Words.Length)]);
            if (_random.Next(2) == 0)
                Keys.Press(Key.Enter);
        }
        else
        {
            Doing = $"tap {place}";
            Fingers.Tap(place);
        }
    }

    // Something of the world near the place, if there is anything.
    private void TapWorld(Vector2 place)
    {
        // The count is capped by the array's length before one is picked, so the index stays
        // within the eight places even if more shapes touch.
        var near = new AreaShape?[8];
        if (
            Lens.Main is { } lens
            && lens.GroundPoint(place) is var ground
            && Areas.ShapesTouching(new Vector2(ground.X, ground.Y), 20, near) is > 0 and var count
        )
            place = lens.ToScreen(near[_random.Next(Math.Min(count, near.Length))]!.Owner.Position);
        Doing = $"tap the world at {place}";
        if (_random.Next(6) > 0)
            Fingers.Tap(place);
        else
        {
            Fingers.Down(place);
            runtime.Run(1, Step);
            Fingers.Up();
        }
    }

    private void Drag(Vector2 place)
    {
        Doing = $"drag {place}";
        Fingers.Down(place);
        if (_random.Next(4) == 0)
            runtime.Run(0.8, Step);
        var to = new Vector2(_random.NextSingle(), _random.NextSingle()) * Screen.Size;
        var second = _random.Next(4) == 0;
        // The second finger rests where the first one is going, so the two close in on each other
        // like a pinch.
        if (second)
            Fingers.Down(to, 1);
        for (var i = 1; i <= 5; i++)
        {
            runtime.Run(0.05, 0.05);
            Fingers.Move(Vector2.Lerp(place, to, i / 5f));
        }
        if (second)
            Fingers.Up(1);
        Fingers.Up();
    }

    /// <summary>What a finger would reach now.</summary>
    private IEnumerable<SceneObject> Touchable() =>
        runtime.Scenes.All.Append(runtime.Scenes.Persistent).SelectMany(static scene => scene.Roots).SelectMany(Below);

    private static IEnumerable<SceneObject> Below(SceneObject one)
    {
        if (!one.Active)
            yield break;
        // The first hit at the centre must be the object itself or something within it. A button
        // whose centre is covered by a window is left out, though its children are still searched.
        if (
            one.Rect is { } rect
            && one.Find<ITakesClick>() is not null
            && Hits.First(rect.OnScreen.Centre)?.Object is { } hit
            && IsBelow(hit, one)
        )
            yield return one;
        foreach (var child in one.Children)
        foreach (var found in Below(child))
            yield return found;
    }

    private static bool IsBelow(SceneObject? one, SceneObject above)
    {
        while (one is not null && one != above)
            one = one.Parent;
        return one is not null;
    }
}
