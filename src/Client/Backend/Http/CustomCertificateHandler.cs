using System.Net.Security;
using System.Security.Cryptography.X509Certificates;

namespace DV;

/// <summary>Accepts a server only if its certificate is valid and contains the expected public key.</summary>
/// <param name="expectedCertificateData">The public key in hexadecimal digits, or the modulus of an RSA key in Base64.</param>
public sealed class CustomCertificateHandler(string expectedCertificateData)
{
    /// <summary>To be used as <see cref="RemoteCertificateValidationCallback"/>.</summary>
    public bool ValidateCertificate(object? sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors faults) =>
        faults == SslPolicyErrors.None && certificate is X509Certificate2 server
        && (Convert.ToHexString(server.GetPublicKey()) == expectedCertificateData || EncodePublicKey(server) == expectedCertificateData);

    static string? EncodePublicKey(X509Certificate2 certificate)
    {
        using var key = certificate.GetRSAPublicKey();
        return key is null ? null : Convert.ToBase64String(key.ExportParameters(includePrivateParameters: false).Modulus!);
    }
}
