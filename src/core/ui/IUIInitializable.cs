namespace Verdanth;

/// <summary>
/// A part of a piece of interface that needs its texts, fonts or bindings before it is shown, and lets go of them after the close. The
/// UIBase above it calls both.
/// </summary>
public interface IUIInitializable
{
    void OnInitializeComponent();
    void OnDeinitializeComponent();
}
