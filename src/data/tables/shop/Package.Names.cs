/*
 * Asks StringTable for the package's name by Id at each read.
 */
namespace DataCenter.Package;

public sealed partial class DataNode
{
    public string? PackageName_Id => StringTable.GetPackageNameString(Id);
}
