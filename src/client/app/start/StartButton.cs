/*
 * Turns each click into the `Clicked` signal, which doesn't tell listeners the finger.
 */
using Engine;

namespace Verdanth;

public sealed class StartButton : Component, ITakesClick
{
    public Signal Clicked { get; } = new();

    public void OnClick(Finger finger) => Clicked.Raise();
}
