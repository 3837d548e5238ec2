/*
 * Checks what ServerOptions.Read makes of command lines: the given values, the defaults for an
 * empty line, and null for an unknown name, a missing value, or a port or host that isn't valid.
 */
namespace Dorvane.Server.Tests;

public class ServerOptionsTests
{
    [Fact]
    public void A_server_starts_as_it_is_told()
    {
        var options = ServerOptions.Read(["--port", "0", "--host", "*", "--data", "/tmp"])!;
        Assert.Equal((0, "*", true), (options.Port, options.Host, options.IsAlone));
        Assert.Equal((8060, "127.0.0.1"), (ServerOptions.Read([])!.Port, ServerOptions.Read([])!.Host));
    }

    [Theory]
    [InlineData("--port", "many")]
    [InlineData("--port", "70000")]
    [InlineData("--port")]
    [InlineData("--prot", "1")]
    [InlineData("--host", "127.0.0.l")]
    public void A_slip_starts_nothing(params string[] arguments) => Assert.Null(ServerOptions.Read(arguments));
}
