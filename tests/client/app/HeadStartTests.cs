/*
 * Checks that HeadStart.LoadAssemblies gets past lines it cannot load, by putting a real assembly
 * name last in a temporary list of broken ones.
 */
using Xunit;

namespace Verdanth.Tests;

public class HeadStartTests
{
    [Fact]
    public void Lines_that_name_no_assembly_do_not_keep_the_others_from_being_loaded()
    {
        // The check means something only if nothing else has loaded this assembly before.
        const string seldomUsed = "System.Xml.XPath.XDocument";
        var list = Path.GetTempFileName();
        try
        {
            File.WriteAllLines(list, ["", "  ", "\0\0\0", "No.Such.Assembly", "Torn, Version=", "a/b\\c", seldomUsed]);
            HeadStart.LoadAssemblies(list);
        }
        finally
        {
            File.Delete(list);
        }
        Assert.Contains(AppDomain.CurrentDomain.GetAssemblies(), static one => one.GetName().Name == seldomUsed);
    }
}
