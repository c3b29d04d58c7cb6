namespace Verdanth;

/// <summary>Opens the system's alert dialog through two calls, so that its call stack has something to show.</summary>
public static class CallStackTest
{
    public static void CallStackTest1(ORVEKSystemErrorType type, string message) => CallstackTest2(type, message);

    private static void CallstackTest2(ORVEKSystemErrorType type, string message) =>
        ORVEKSystemUtility.Instance.ShowAlertDialog(type, message, AlertDialogOption.TextCopyWithToast, "OK");
}
