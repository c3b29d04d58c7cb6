/*
 * Each activation gathers the active children and runs one clock from which `Show` computes their
 * scales; deactivation restores full size and empties the list for the next time.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>Lets its children grow to their size one after another whenever they are shown, such as the cards of a window.</summary>
public sealed class Cascade : Component
{
    private const float FirstScale = 0.84f;
    private const float SecondsBetweenCards = 0.03f;
    private const float CardSeconds = 0.2f;

    private readonly TweenSlot _swelling = new();
    private readonly List<SceneObject> _cards = [];

    protected override void OnActivated()
    {
        foreach (var child in Owner.Children)
            if (child.Active)
                _cards.Add(child);
        var length = CardSeconds + _cards.Count * SecondsBetweenCards;
        // End value and duration are both `length`, so with linear easing `Show` receives elapsed
        // seconds.
        _swelling.Start(() => Tween.Float(Shown, static () => 0, Show, length, length).Ease(Ease.Linear));
    }

    protected override void OnDeactivated()
    {
        // Hiding may cut the growth short, so this jumps past the end.
        Show(float.MaxValue);
        _cards.Clear();
    }

    private void Show(float time)
    {
        for (var i = 0; i < _cards.Count; i++)
        {
            if (!_cards[i].IsAlive())
                continue;
            // The card at index 2 grows from 0.06 to 0.26 seconds; the clamp holds it still
            // outside that span.
            var part = Math.Clamp((time - i * SecondsBetweenCards) / CardSeconds, 0, 1);
            _cards[i].LocalScale = new Vector3(new Vector2(float.Lerp(FirstScale, 1, Ease.OutBack.Apply(part))), 1);
        }
    }
}
