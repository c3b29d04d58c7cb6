/*
 * Searches a window for visible faults and returns them as lines of text. Of walks the tree once
 * through Visit, which checks each shown thing and collects texts, buttons and empty lists; only
 * afterwards can these be compared with each other and with the picture. Parents come before
 * children and earlier siblings before later ones, and the checks for hiding and overlapping take
 * this order as the order of drawing. Front and NameOf tell the caller which window to inspect and
 * what to call it.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using Verdanth;

namespace Tests.Play;

/// <summary>Finds in a window what a machine can tell is wrong with its look.</summary>
internal sealed partial class Inspection
{
    // In units of the canvas.
    private const float Slack = 3;
    /// <summary>
    /// Compared with the size after all shrinking, not with the font size that was set.
    /// </summary>
    private const float SmallestLetters = 10;
    private const float LeastContrast = 2.2f;

    // Not every commander has these.
    private static readonly string[] FigureParts = ["hair", "collar", "standIn", "god"];

    private readonly SceneObject _window;
    private readonly Area _screen = new(0, 0, Screen.Size.X, Screen.Size.Y);
    private readonly float _unit = UIManager.Instance.RootCanvas.Scale;
    /// <summary>
    /// The same slack in pixels of the screen: at a canvas scale of 1.5 it is 4.5. Areas on the
    /// screen are compared with this one, and sizes inside a label with the constant.
    /// </summary>
    private readonly float _slack = Slack * UIManager.Instance.RootCanvas.Scale;
    private readonly List<(SceneObject Owner, Area Area)> _texts = [],
        _buttons = [];
    private readonly List<SceneObject> _emptyLists = [];
    private readonly List<string> _faults = [];

    private Inspection(SceneObject window) => _window = window;

    /// <summary>The popup on top, else the panel on the map, else the screen; null while it is on its way.</summary>
    public static UIBase? Front
    {
        // Gives null while scenes change, while the window is not fully opened, or when the canvas
        // above it is switched off. It does not fall back to a window beneath, so a popup that is
        // still opening also gives null.
        get
        {
            if (!UIManager.IsCreated || !UISceneManager.IsCreated || UISceneManager.Instance is not { IsSceneChanging: false } scenes)
                return null;
            UIBase? front = UIManager.Instance.GetLastOpenedPopup();
            front ??= UIManager.Instance.GetLastOpenedUI<UILayerPopupBase>();
            front ??= scenes.CurrentUIScene.OrNull();
            return front is { State: UIBase.EState.Opened } && front.Owner.FindAbove<Canvas>() is not { Enabled: false } ? front : null;
        }
    }

    /// <summary>The id of its row.</summary>
    public static string NameOf(UIBase window)
    {
        // A window without a row, or of another type, goes by the name of its object.
        var id = window switch
        {
            UIPopupBase popup => popup.PopupNode?.Id,
            UILayerPopupBase panel => panel.PopupNode?.Id,
            UIScene scene => scene.Node?.Id,
            _ => null,
        };
        return id ?? window.Owner.Name;
    }

    /// <summary>With a picture of it, also what can only be seen there.</summary>
    public static List<string> Of(UIBase window, string? picture = null)
    {
        var inspection = new Inspection(window.Owner);
        inspection.Visit(window.Owner, clip: null);
        inspection.FindOverlaps(inspection._texts, "texts overlap", maySitOn: false);
        inspection.FindOverlaps(inspection._buttons, "buttons overlap", maySitOn: true);
        inspection.FindSilentLists();
        if (picture is not null)
            inspection.FindFaintTexts(picture);
        return inspection._faults;
    }

    private void Visit(SceneObject one, Area? clip)
    {
        // Ends the whole branch: what lies below a hidden, nearly transparent or switched-off
        // parent is not seen either.
        if (!one.Active || one.Find<AlphaGroup>() is { Alpha: < 0.5f } || one.Find<Canvas>() is { Enabled: false })
            return;
        // Without a clip everything is checked. A thing outside the clip is passed over, but its
        // children are still visited, since they may reach into view.
        if (one.Rect is { } rect && clip?.Overlaps(rect.OnScreen) != false)
        {
            if (one.Find<Label>() is { Enabled: true, Text.Length: > 0, Color.A: > 0 } label)
                Check(label, clip);
            if (one.Find<UIORVEKButton>() is { } button)
                Check(button, clip);
            if (one.Find<Picture>() is { Enabled: true, Color.A: > 0 } picture)
                Check(picture);
            if (one.Find<ReuseList>() is { Count: 0 })
                _emptyLists.Add(one);
        }
        // Takes effect for the children only, after the thing itself was checked. Nested clips
        // shrink to what they share, and the outermost is cut to the screen.
        if (one.Find<Clipping>() is { Enabled: true })
            clip = one.Rect!.OnScreen.Intersect(clip ?? _screen);
        foreach (var child in one.Children)
            Visit(child, clip);
    }

    private void Check(Label label, Area? clip)
    {
        var (one, fit, room) = (label.Owner, label.Outcome, label.Rect.Local);
        var text = string.Join(' ', label.ShownLines);
        if (RawText().IsMatch(text))
            Tell("raw text", one, text);
        if (fit.LacksGlyphs)
            Tell("no glyph", one, text);
        if (fit.BreaksWords)
            Tell("broken word", one, text);
        // The length of one local unit on the screen, in canvas units. A parent scaled to half
        // gives 0.5, so letters of 18 count as 9 and are reported.
        var shrinking = Vector2.Distance(label.Rect.ToScreen(Vector2.UnitY), label.Rect.ToScreen(Vector2.Zero)) / _unit;
        if (label.FontSize * fit.Scale * shrinking < SmallestLetters)
            Tell("too small", one, text);
        // A side of zero sets no limit. In a room of 100 by 20, letters 104 wide overflow, but
        // letters 25 high do not, as the height has twice the slack.
        if (room.Width > 0 && fit.Letters.Width > room.Width + Slack || room.Height > 0 && fit.Letters.Height > room.Height + 2 * Slack)
            Tell("overflows", one, text);
        var area = Area.Between(label.Rect.ToScreen(fit.Letters.Min), label.Rect.ToScreen(fit.Letters.Max));
        Place(one, area, clip, _texts);
    }

    private void Check(Picture picture)
    {
        var (one, area) = (picture.Owner, picture.Rect.OnScreen);
        // A card or panel is drawn over what came before it, so texts that lie wholly inside it
        // are hidden and drop out of the later comparisons.
        if (picture.Sprite?.Name is "card" or "panel")
            _texts.RemoveAll(hidden => area.Contains(hidden.Area.Min) && area.Contains(hidden.Area.Max));
        if (picture is { Sprite: not null, IsTarget: false } && IsEmptyPlate(one))
            Tell("empty plate", one);
        // Only a picture without a sprite that is neither a plain surface nor a target for touches
        // goes on. Parts of a figure may be missing.
        if (picture is not { Sprite: null, Solid: false, IsTarget: false } || FigureParts.Contains(one.Name))
            return;
        // An active sibling over the middle of the empty picture counts as its replacement, such
        // as a text or another image.
        var hasOtherInItsPlace = one.Parent!.Children.ToList()
            .Exists(other => other != one && other.Active && other.Rect?.Contains(area.Centre) == true);
        if (!hasOtherInItsPlace)
            Tell("no sprite", one);
    }

    // It is there for texts alone, and none of them says anything.
    private static bool IsEmptyPlate(SceneObject one)
    {
        // Needs at least one active child, and each must be a childless label with empty text. A
        // plate without children is mere decoration and passes.
        var shown = one.Children.ToList().FindAll(child => child.Active);
        return shown.Count > 0 && shown.TrueForAll(child => child.Children.Count == 0 && child.Find<Label>() is { Text: "" });
    }

    private void Check(UIORVEKButton button, Area? clip)
    {
        var one = button.Owner;
        Place(one, button.RectTransform.OnScreen, clip, _buttons);
        // A button that costs something, told by the ◆ in a text or by its golden picture, must
        // ignore a double tap, or one purchase could become two.
        var showsPrice = one.FindAllBelow<Label>().Exists(label => label.IsActive && label.Text.Contains('◆'));
        if (!button.IgnoresDoubleTap && (showsPrice || one.Find<Picture>()?.Sprite?.Name == "button-gold"))
            Tell("takes a double tap", one, button.Text);
    }

    // What scrolls may leave the screen; all else stays on it, and in its window's frame.
    private void Place(SceneObject one, Area area, Area? clip, List<(SceneObject, Area)> all)
    {
        // Only the part inside the clip is kept, so what is scrolled out of view cannot overlap
        // anything later.
        all.Add((one, clip is { } view ? area.Intersect(view) : area));
        var frame = _window.Child("frame");
        var bounds = frame is not null && IsWithin(one, frame) ? frame.Rect!.OnScreen.Intersect(_screen) : _screen;
        var inner = area.Intersect(bounds.Grown(_slack));
        // Cutting the area to its bounds must not change its size by more than one pixel. The
        // bounds already allow for the slack.
        if (clip is null && Vector2.Distance(inner.Size, area.Size) > 1)
            Tell("outside", one);
    }

    // With `maySitOn`, a thing may have its middle on one that is no smaller, as a button has on a row, or cover one whole, as a stamp
    // does.
    private void FindOverlaps(List<(SceneObject Owner, Area Area)> all, string fault, bool maySitOn)
    {
        for (var i = 0; i < all.Count; i++)
            foreach (var (other, area) in all[..i])
            {
                // Each pair is met once, with the later and therefore upper one in `upper`.
                var (one, upper) = all[i];
                var sitsOn = area.Contains(upper.Centre) && upper.Width < area.Width + 2 * _slack;
                var covers = upper.Contains(area.Min) && upper.Contains(area.Max);
                if (maySitOn && (sitsOn || covers))
                    continue;
                var shared = area.Intersect(upper);
                // The smaller side of the shared area decides, so long but thin contact along an
                // edge is no fault. A thing inside the other is meant to lie there.
                if (area.Overlaps(upper) && Math.Min(shared.Width, shared.Height) > _slack && !IsWithin(one, other))
                    Tell(fault, one, PathOf(other));
            }
    }

    private void FindSilentLists()
    {
        // Only the height is compared. For a list 200 high with its centre at 300, a text centred
        // between 200 and 400 explains the emptiness, even if it stands beside the list.
        foreach (var list in _emptyLists)
            if (!_texts.Exists(text => Math.Abs(text.Area.Centre.Y - list.Rect!.OnScreen.Centre.Y) < list.Rect.OnScreen.Height / 2))
                Tell("empty without a word", list);
    }

    private void FindFaintTexts(string picture)
    {
        using var legibility = new Legibility(picture);
        foreach (var (one, area) in _texts)
            if (Math.Min(area.Width, area.Height) > 2 * _slack && !IsCovered(area) && legibility.ContrastIn(area) < LeastContrast)
                Tell("hard to read", one, one.Find<Label>()!.Text);
    }

    // Something that is no part of the window lies over it there: an adviser, a tooltip.
    private bool IsCovered(Area area) => Hits.First(area.Centre)?.Object is { } top && !IsWithin(top, _window);

    private void Tell(string fault, SceneObject one, string detail = "") => _faults.Add($"{fault}: {PathOf(one)} {detail}".TrimEnd());

    /// <summary>
    /// Three names are enough to find the thing: a/b/c/d becomes b/c/d.
    /// </summary>
    private static string PathOf(SceneObject one) => string.Join('/', one.Path.Split('/').TakeLast(3));

    /// <summary>
    /// Climbs from parent to parent until it meets the outer one or the root. A thing counts as
    /// within itself.
    /// </summary>
    private static bool IsWithin(SceneObject one, SceneObject outer) => one == outer || one.Parent is { } parent && IsWithin(parent, outer);

    /// <summary>A text's id, a place that nobody has filled, markup that was not read, a Korean particle in both its forms.</summary>
    [GeneratedRegex(@"[A-Za-z]_[A-Za-z0-9]|\{\d|</?color|\\n|\((을|를|이|가|은|는|과|와|으)\)")]
    private static partial Regex RawText();
}
