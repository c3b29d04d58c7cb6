using System.Security.Cryptography;
using System.Text;

namespace NetworkMessage;

/// <summary>
/// The local store's proof of a purchase: a random number with a checksum over it, the account and the product. It tells a real purchase
/// from a mistaken or altered one. It guards no money, since the local store takes none.
/// </summary>
public static class LocalProof
{
    public static string Make(long account, string productId) => Seal(RandomNumberGenerator.GetHexString(32), account, productId);

    public static bool IsGenuine(string proof, long account, string productId) => proof == Seal(proof.Split('.')[0], account, productId);

    /// <summary>Names a proof without being one: what a server keeps of those that it has taken.</summary>
    public static string Fingerprint(string proof) => Hash(proof);

    private static string Seal(string number, long account, string productId) => $"{number}.{Hash($"{number}/{account}/{productId}")}";

    private static string Hash(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
