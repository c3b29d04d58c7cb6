namespace Verdanth;

/// A panel that opens beside an object of the map when it is selected.
public interface IFieldObjectPopup
{
    /// Comes before the panel is shown. `details` is the server's answer about the object, for those that ask for one.
    void SetObject(FieldObjectCommon one, object? details);
}
