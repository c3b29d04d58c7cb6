using System.Numerics;
using Engine;
using Choice = Verdanth.Luck.Curiosity.Choice;

namespace Verdanth.Luck;

/// <summary>
/// Presses, drags and types at random, and prefers what is new. Errands lead to windows that no button on the screen opens.
/// </summary>
internal sealed class RandomPlayer(Playground ground, SeenWindows windows, int seed, Action<string> tell)
{
    /// <summary>Something that can be pressed. `IsFresh` is true when the player's last act made it appear.</summary>
    private readonly record struct Target(SceneObject Object, Choice Choice, bool IsFresh);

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
    private readonly Curiosity _curiosity = new(new Random(seed + 1));
    private readonly Errands _errands = new(ground, new Random(seed + 2));
    private List<Target> _targets = [];
    private double _patience;

    public string Doing { get; private set; } = "starts";

    /// <summary>Raised after each act, with a text on what was done.</summary>
    public event Action<string>? Acted;

    public DeadButtons Buttons { get; } = new();

    /// <summary>False keeps the player from ending the program.</summary>
    public bool MayQuit { get; set; } = true;

    public void Act()
    {
        var place = new Vector2(_random.NextSingle(), _random.NextSingle()) * Screen.Size;
        var isIdle = Sight.Top == Sight.MainScreen && !_targets.Exists(static target => target.IsFresh);
        _patience -= isIdle ? 15 : 1 / _curiosity.InterestIn(Sight.Top);
        Choice? tried = null;
        if (!MayQuit && Sight.Popup == Order.Quit)
            GoBack();
        else if (_patience <= 0 && Sight.IsLoggedIn)
            tried = RunErrand();
        else
            tried = Fiddle(place);
        ground.Run(0.1 + _random.NextDouble() * (_random.Next(25) == 0 ? 4 : 0.5), 0.2);
        LookAround();
        if (tried is { } choice)
            _curiosity.Learn(choice, _targets.Where(static target => target.IsFresh).Select(static target => target.Choice));
        Acted?.Invoke($"{Doing} -> {Sight.Top}");
    }

    /// <summary>Runs each errand once that has a window not seen yet.</summary>
    public void Tour()
    {
        foreach (var errand in _errands.Scenes())
        {
            if (errand.Aims.All(windows.Has))
                continue;
            Doing = errand.Name;
            _errands.Run(errand);
            LookAround();
            Acted?.Invoke($"{Doing} -> {Sight.Top}{(errand.Aims.All(windows.Has) ? "" : ", in vain")}");
        }
    }

    // Does one random thing. Returns what was pressed, and null for any other act.
    private Choice? Fiddle(Vector2 place)
    {
        switch (_random.Next(Sight.Top == Sight.MainScreen ? 40 : 32))
        {
            case < 25:
                return Press();
            case < 28:
                Scroll();
                break;
            case 28:
                GoBack();
                break;
            case 29:
                Doing = $"tap {place}";
                Fingers.Tap(place);
                break;
            case 30 or 32 or 33:
                Drag(place);
                break;
            case 34 or 35:
                Turn(place, _random.Next(-3, 4));
                break;
            default:
                TapWorld(place);
                break;
        }
        return null;
    }

    private Choice RunErrand()
    {
        var errand = _curiosity.Choose(_errands.All(), static one => new Choice(one.Name, ""), one => one.Aims.All(windows.Has) ? 1 : 30);
        Doing = errand.Name;
        _patience = _random.Next(15, 60);
        _targets = [];
        _errands.Run(errand);
        return new Choice(errand.Name, "");
    }

    private void LookAround()
    {
        var before = _targets.Select(static target => target.Object).ToHashSet();
        var top = Sight.Top;
        _targets = [];
        foreach (var one in Sight.Reachable<ITakesClick>())
        {
            // The main screen's buttons come back whenever a window closes, so they never count as fresh. Each of them, and each button
            // that floats over the city or the map, counts as a window of its own.
            var isFresh = !before.Contains(one) && !IsOfMainScreen(one);
            var window = top == Sight.MainScreen || IsOfMainScreen(one) ? one.Name : top;
            _targets.Add(new Target(one, new Choice(window, $"{one.Path} {Sight.Face(one)}"), isFresh));
            if (DeadButtons.IsUnheard(one))
                tell($"Nobody listens to the button {one.Path} in {top}");
        }
    }

    private static bool IsOfMainScreen(SceneObject one) => Sight.Scene == Sight.MainScreen && one.FindAbove<UIScene>() is not null;

    private Choice? Press()
    {
        var living = _targets.FindAll(static target => target.Object.IsAlive() && target.Object.ActiveInTree);
        if (living.Count == 0)
            return null;
        // Lowers the chance of each cell in a long list, so that a single button beside the list is pressed as often.
        var crowds = living.CountBy(static one => one.Object.FindAbove<ScrollView>()?.Owner.Id ?? 0).ToDictionary();
        var (target, choice, _) = _curiosity.Choose(
            living,
            static one => one.Choice,
            one => (one.IsFresh ? 5 : 1) * ShareOf(one.Object) * (IsOfMainScreen(one.Object) ? 0.05 : 1)
        );
        var path = target.Path;
        Doing = $"press {path}";
        var isButton = target.Find<UIORVEKButton>() is { CanInteraction: true } && !Sight.IsChosenRow(target);
        var isField = target.Find<TextField>() is not null;
        var before = Traces();
        var shown = Sight.Fingerprint(withTexts: false);
        Fingers.Tap(target);
        ground.Run(0.06, 0.015);
        if (isButton)
            Buttons.Note(path, Traces() != before || HasSlowEffect(shown));
        if (isField)
        {
            Keys.Type(Words[_random.Next(Words.Length)]);
            if (_random.Next(2) == 0)
                Keys.Press(Key.Enter);
        }
        return choice;

        double ShareOf(SceneObject one) => one.FindAbove<ScrollView>() is { } list ? Math.Min(1, 4.0 / crowds[list.Owner.Id]) : 1;
    }

    // Whether the screen changes within a second, since a window may have to load first. Leaves out texts, as clocks change all the time.
    private bool HasSlowEffect(int shown)
    {
        for (var tries = 0; tries < 10; tries++)
        {
            if (Sight.Fingerprint(withTexts: false) != shown)
                return true;
            ground.Run(0.1, 0.015);
        }
        return false;
    }

    // Everything that a press can change: what is on the screen, the number of lines in the log, and the number of requests.
    private (int, long, long) Traces() => (Sight.Fingerprint(), ExceptionLogHandler.Current.Total, ground.Requests);

    private void GoBack()
    {
        Doing = "back";
        Keys.Press(Key.Escape);
    }

    private void Scroll()
    {
        var lists = Sight.Reachable<ITakesWheel>();
        if (lists.Count > 0)
            Turn(lists[_random.Next(lists.Count)].Rect!.OnScreen.Centre, _random.Next(-12, 7));
    }

    private void Turn(Vector2 place, int notches)
    {
        Doing = $"wheel {place}";
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = place, Amount = new Vector2(0, notches) });
    }

    // Taps an object of the city or the map near this place, or the place itself if there is none.
    private void TapWorld(Vector2 place)
    {
        var near = new AreaShape?[8];
        if (
            Lens.Main is { } lens
            && lens.GroundPoint(place) is var spot
            && Areas.ShapesTouching(new Vector2(spot.X, spot.Y), 20, near) is > 0 and var count
        )
            place = lens.ToScreen(near[_random.Next(Math.Min(count, near.Length))]!.Owner.Position);
        Doing = $"tap the world at {place}";
        if (_random.Next(6) > 0)
            Fingers.Tap(place);
        else
        {
            Fingers.Down(place);
            ground.Run(1);
            Fingers.Up();
        }
    }

    private void Drag(Vector2 place)
    {
        Doing = $"drag {place}";
        Fingers.Down(place);
        if (_random.Next(4) == 0)
            ground.Run(0.8);
        var to = new Vector2(_random.NextSingle(), _random.NextSingle()) * Screen.Size;
        var second = _random.Next(4) == 0;
        if (second)
            Fingers.Down(to, 1);
        for (var i = 1; i <= 5; i++)
        {
            ground.Run(0.05);
            Fingers.Move(Vector2.Lerp(place, to, i / 5f));
        }
        if (second)
            Fingers.Up(1);
        Fingers.Up();
    }
}
