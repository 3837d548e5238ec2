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

    public void Dispose() => Environment.SetEnvironmentVariable(Variable, null);

    [Fact]
    public void A_game_seals_its_reports_with_the_key_of_its_server()
    {
        Assert.Equal("NobodyKnows", ServerOptions.Read([])!.PayloadCipherKey);
        Assert.Equal("NobodyKnows", new ServerConfig(new Uri("http://game.test")).payloadCipherKey);
    }
}
