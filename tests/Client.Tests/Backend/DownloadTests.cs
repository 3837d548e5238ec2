/*
 * Checks how the client gets files and players over HTTP and which server certificates it accepts.
 * A FileServer in memory takes the place of the network beneath HttpClient, and its Text decides
 * between a file and a 404. The test of the cache relies on the order of its requests, as each one
 * finds what the earlier ones left in _folder. xUnit creates the class anew for each test, so
 * every test has its own folder, which Dispose removes.
 */
using System.Net;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using DV;

namespace Dorvane.Client.Tests.Backend;

public sealed class DownloadTests : IDisposable
{
    const string Url = "http://files.test/a.txt";

    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("dorvane-");

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>A server with a single file, which has an ETag.</summary>
    sealed class FileServer : HttpMessageHandler
    {
        public string? Text { get; set; }
        /// <summary>
        /// Length and first letter: "one" has the tag "3-o" and "two" has "3-t", so they differ
        /// despite the same length. The quotes belong to the ETag syntax. SendAsync handles a null
        /// Text before it reads this.
        /// </summary>
        public string Tag => $"\"{Text!.Length}-{Text[0]}\"";
        /// <summary>
        /// Counts answers with content, not those with 304 or 404.
        /// </summary>
        public int Sent { get; private set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            if (Text is null) return Task.FromResult(new HttpResponseMessage(HttpStatusCode.NotFound));
            if (request.Headers.IfNoneMatch.ToString() == Tag) return Task.FromResult(new HttpResponseMessage(HttpStatusCode.NotModified));
            Sent++;
            return Task.FromResult(new HttpResponseMessage { Content = new StringContent(Text), Headers = { { "ETag", Tag } } });
        }
    }

    [Fact]
    public async Task Only_changed_files_are_downloaded_again()
    {
        using var server = new FileServer { Text = "one" };
        using var http = new HttpClient(server);
        Assert.Equal((HttpStatusCode.OK, "one"), await Get(Url));
        Assert.Equal((HttpStatusCode.NotModified, "one"), await Get(Url));
        // Addresses that differ in upper and lower case are stored separately, so this one is
        // downloaded in full.
        Assert.Equal((HttpStatusCode.OK, "one"), await Get(Url.ToUpperInvariant()));
        server.Text = "two";
        Assert.Equal((HttpStatusCode.OK, "two"), await Get(Url));
        Assert.Equal((HttpStatusCode.NotModified, "two"), await Get(Url));
        // The stored files have been deleted, but not their tags.
        foreach (var file in _folder.GetFiles("*_d")) file.Delete();
        Assert.Equal((HttpStatusCode.OK, "two"), await Get(Url));
        server.Text = null;
        Assert.Equal((HttpStatusCode.NotFound, null), await Get(Url));
        // "one", "one" from the upper-case address, "two", and "two" again after its file was
        // deleted.
        Assert.Equal(4, server.Sent);

        async Task<(HttpStatusCode, string?)> Get(string url)
        {
            // A new handler for each request shows that the stored files outlive the handler that
            // wrote them.
            var (status, data) = await new CacheableDownloadHandler(http, _folder.FullName).GetData(url);
            return (status, data is null ? null : Encoding.UTF8.GetString(data));
        }
    }

    [Fact]
    public async Task A_player_is_downloaded_from_an_address_or_an_exception_is_thrown()
    {
        using var server = new FileServer { Text = """{ "username": "Riko", "level": "7", "more": [] }""" };
        using var http = new HttpClient(server);
        var player = await APIHelper.GetFighter(http, Url);
        Assert.Equal(("Riko", "7"), (player.username, player.level));
        server.Text = null;
        await Assert.ThrowsAsync<HttpRequestException>(() => APIHelper.GetFighter(http, Url));
    }

    [Fact]
    public void Only_a_good_certificate_with_the_expected_key_is_accepted()
    {
        using var rsa = RSA.Create(2048);
        using var other = RSA.Create(2048);
        using var curve = ECDsa.Create();
        var from = DateTimeOffset.UtcNow;
        using var good = new CertificateRequest("CN=game", rsa, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1).CreateSelfSigned(from, from.AddDays(1));
        using var strange = new CertificateRequest("CN=game", other, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1).CreateSelfSigned(from, from.AddDays(1));
        using var elliptic = new CertificateRequest("CN=game", curve, HashAlgorithmName.SHA256).CreateSelfSigned(from, from.AddDays(1));
        // The key can be given in two forms: the whole RSA public key in hexadecimal, or just its
        // modulus in Base64.
        foreach (var key in new[] { Convert.ToHexString(rsa.ExportRSAPublicKey()), Convert.ToBase64String(rsa.ExportParameters(false).Modulus!) })
        {
            var check = new CustomCertificateHandler(key);
            Assert.True(check.ValidateCertificate(null, good, null, SslPolicyErrors.None));
            // The right key doesn't outweigh an error that the platform has found in the chain.
            Assert.False(check.ValidateCertificate(null, good, null, SslPolicyErrors.RemoteCertificateChainErrors));
            // The name is the same as in the good certificate, so the key alone makes the
            // difference.
            Assert.False(check.ValidateCertificate(null, strange, null, SslPolicyErrors.None));
            // This certificate has no RSA key to compare, which must lead to a refusal and not to
            // an exception.
            Assert.False(check.ValidateCertificate(null, elliptic, null, SslPolicyErrors.None));
        }
    }
}
