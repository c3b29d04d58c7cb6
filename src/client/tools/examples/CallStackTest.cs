namespace Verdanth;

/// <summary>Reaches the system's alert dialog through two calls, so that there is a stack to look at.</summary>
public static class CallStackTest
{
    public static void CallStackTest1(ORVEKSystemErrorType type, string message) => CallstackTest2(type, message);

    private static void CallstackTest2(ORVEKSystemErrorType type, string message) =>
        ORVEKSystemUtility.Instance.ShowAlertDialog(type, message, AlertDialogOption.TextCopyWithToast, "OK");
}
