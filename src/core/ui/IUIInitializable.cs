namespace Verdanth;

/// <summary>
/// A part of the interface that needs texts, fonts or bindings before it is shown, and must release them when it is closed. The `UIBase`
/// that contains the part calls both methods.
/// </summary>
public interface IUIInitializable
{
    void OnInitializeComponent();
    void OnDeinitializeComponent();
}
