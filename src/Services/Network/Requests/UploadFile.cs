using System.IO;
using System.Security.Cryptography;
using Engine;

namespace Services.Network;

/// <summary>A copy of a file on its way to the server, so that the game can go on writing the file itself.</summary>
public sealed class UploadFile : IDisposable
{
    public UploadFile(string path, string fieldName)
    {
        FieldName = fieldName;
        TempPath = path + ".tmp";
        if (!DiskWriter.Change(TempPath, () => File.Copy(path, TempPath, overwrite: true)).Result)
            throw new IOException($"{path} could not be copied.");
        Hash = Sha256Hex(File.ReadAllBytes(TempPath));
    }

    public string FieldName { get; }

    public string TempPath { get; }

    public string HashFieldName => FieldName + "_hash";

    /// <summary>SHA-256 of the copy, in small hexadecimal letters.</summary>
    public string Hash { get; }

    public static string Sha256Hex(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));

    public void Dispose() => DiskWriter.Delete(TempPath);
}
