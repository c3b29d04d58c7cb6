/*
 * Converts a built-in popup into a row of UIPopup. ToUIPopupNode hands itself to Of in the target
 * class, which builds the new row, and that calls Of of the button class for its buttons.
 */
namespace DataCenter.UIPopupBuiltIn
{
    public sealed partial class DataNode
    {
        /// <summary>Returns this row as a row of the table `UIPopup`, so that the same code can show both kinds of popups.</summary>
        public UIPopup.DataNode ToUIPopupNode() => UIPopup.DataNode.Of(this);
    }
}

namespace DataCenter.UIPopup
{
    public sealed partial class DataNode
    {
        /// <summary>
        /// Sets the fields directly because the properties have only getters. The built-in row has
        /// no value for _isAllianceIndependant, so it is true for all of them. Its
        /// ClosePopupInfoNode and NavigationNode are not carried over.
        /// </summary>
        internal static DataNode Of(UIPopupBuiltIn.DataNode popup) =>
            new()
            {
                _id = popup.Id,
                _template = popup.Template,
                _isCloseButton = popup.IsCloseButton,
                _isHidePrePopup = popup.IsHidePrePopup,
                _isHUDHide = popup.IsHUDHide,
                _isAllianceIndependant = true,
                _buttonInfoList = Array.ConvertAll(
                    popup.ButtonInfoList,
                    button => ButtonInfoNode.Of(button.ButtonText, button.ButtonColor)
                ),
            };
    }

    public sealed partial class ButtonInfoNode
    {
        internal static ButtonInfoNode Of(string text, string color) => new() { _buttonText = text, _buttonColor = color };
    }
}
