using System.Security.Cryptography;
using System.Text;

namespace NetworkMessage;

/// <summary>
/// The proof of purchase that the local store gives: a random number, and a checksum of it with the account and the product. It reveals
/// mistaken or altered purchases. It protects no money, since the local store takes none.
/// </summary>
public static class LocalProof
{
    public static string Make(long account, string productId) => Seal(RandomNumberGenerator.GetHexString(32), account, productId);

    public static bool IsGenuine(string proof, long account, string productId) => proof == Seal(proof.Split('.')[0], account, productId);

    /// <summary>Returns a hash of the proof of purchase. Servers store it to recognise a proof that was used before.</summary>
    public static string Fingerprint(string proof) => Hash(proof);

    private static string Seal(string number, long account, string productId) => $"{number}.{Hash($"{number}/{account}/{productId}")}";

    private static string Hash(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
