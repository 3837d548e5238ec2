/*
 * Sets one environment variable before the test and checks that the server's options and the
 * client's configuration both take their payload key from it.
 */
using Dorvane.Server;
using DV;

namespace Dorvane.Client.Tests.Backend;

/// <summary>Doesn't run in parallel, because all tests share the environment variables.</summary>
[CollectionDefinition(nameof(SharedServerTests), DisableParallelization = true)]
[Collection(nameof(SharedServerTests))]
public sealed class SharedServerTests : IDisposable
{
    const string Variable = "DORVANE_PAYLOAD_KEY";

    public SharedServerTests() => Environment.SetEnvironmentVariable(Variable, "NobodyKnows");

    /// <summary>
    /// Null removes the variable, so tests that run later in this process don't see the key.
    /// </summary>
    public void Dispose() => Environment.SetEnvironmentVariable(Variable, null);

    [Fact]
    public void Client_and_server_read_the_same_payload_key()
    {
        Assert.Equal("NobodyKnows", ServerOptions.Read([])!.PayloadCipherKey);
        Assert.Equal("NobodyKnows", new ServerConfig(new Uri("http://game.test")).payloadCipherKey);
    }
}
