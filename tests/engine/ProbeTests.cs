/*
 * Passes without touching the engine, so it shows just that tests run.
 */
using Xunit;
namespace Tests.Engine;
public class ProbeTests { [Fact] public void Runs() => Assert.True(true); }
