using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.IO;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Bson;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>
/// A place for records, each packed and encrypted by itself. This base turns records into bytes and back; the derived class decides where
/// they are kept. Whatever fails is logged and answered with false.
/// </summary>
public abstract class EncryptedObjectStorage
{
    const int ShortestData = 2;   // bytes
    const int Iterations = 1;     // the password stands in the program, so more of them would protect nothing

    public string StorageName { get; init; } = "data";

    /// <summary>All stored records; null until the storage was read.</summary>
    public ObjectStorageCatalog? Catalog { get; protected set; }

    /// <summary>Seconds of play that have reached the disk.</summary>
    public long SerializedTotalPlayTime => Catalog?.LastSerializedTotalPlayTime ?? 0;

    /// <summary>Writes the catalog to the disk when it has changed.</summary>
    public abstract void WriteCatalog();

    public abstract void DeleteFiles();

    /// <summary>Fills the instance with what is stored under the name.</summary>
    /// <param name="version">The newest format of the record that the caller understands.</param>
    public abstract Task<StorageLoadResult<T>> LoadAsync<T>(string name, int version, T instance, string? password = null) where T : class;

    /// <summary>Takes the present state of the instance, which reaches the disk soon after.</summary>
    /// <param name="isCopy">Nobody will change the instance any more, so that other threads can do all of the work.</param>
    public abstract Task<StorageSaveResult> SaveAsync<T>(string name, int version, T instance, string? password = null, bool isCopy = false)
        where T : class;

    /// <summary>
    /// Keeps the stored data of a record that could not be read and begins anew. With the first change of the record, the old data gets a
    /// name of its own.
    /// </summary>
    public abstract void KeepUnreadable(string name, object record);

    /// <summary>Forgets everything that is in memory.</summary>
    public virtual void Clear() => Catalog = null;

    protected static bool Serialize<T>(StorageFormat format, object value, out byte[] data) => Try(
        "serialize", typeof(T), () => format == StorageFormat.Bson ? ToBson(value) : Packing.Gzip(Encoding.UTF8.GetBytes(Write(value))),
        otherwise: [], out data);

    protected static bool Deserialize<T>(StorageFormat format, byte[] data, int length, [NotNullWhen(true)] out T? value) where T : class
    {
        value = null;
        return data.Length >= ShortestData && Try("deserialize", typeof(T), Read, otherwise: null, out value) && value != null;

        T? Read()
        {
            using var reader = Open(format, data, length);
            return Serializer.Deserialize<T>(reader);
        }
    }

    /// <summary>Fills the target with the data. Members that the data lacks keep their values.</summary>
    protected static bool Populate<T>(StorageFormat format, byte[] data, int length, T target) where T : class
    {
        return data.Length >= ShortestData && Try("populate", typeof(T), Fill, otherwise: null, out _);

        T Fill()
        {
            using var reader = Open(format, data, length);
            Serializer.Populate(reader, target);
            return target;
        }
    }

    protected static bool SerializeEncrypted<T>(StorageFormat format, object value, string password, out byte[] data) =>
        Serialize<T>(format, value, out data) && Encrypt<T>(data, password, out data);

    protected static bool Encrypt<T>(byte[] plain, string password, out byte[] data) =>
        Try("encrypt", typeof(T), () => StorageCipher.Encrypt(plain, password, Iterations), otherwise: [], out data);

    protected static bool Decrypt<T>(byte[] data, string password, out int count, out byte[] plain)
    {
        (count, plain) = (0, []);
        if (data.Length < ShortestData)
            return false;
        var isRead = Try("decrypt", typeof(T), () => StorageCipher.Decrypt(data, password, Iterations), otherwise: (0, []), out var result);
        (count, plain) = result;
        return isRead;
    }

    /// <summary>Gives what the work makes. When that fails, the log tells it.</summary>
    static bool Try<T>(string what, Type record, Func<T> work, T otherwise, out T result)
    {
        try
        {
            result = work();
            return true;
        }
        catch (Exception error)
        {
            LogStorageError($"Unable to {what} storage {record.FullName}", error);
            result = otherwise;
            return false;
        }
    }

    protected static void LogStorageError(string message, Exception error) =>
        Prod.LogException(new IOException($"{message}: {error.Message}", error));

    static JsonSerializer Serializer => ConvertersInstaller.Serializer;

    protected static string Write(object value)
    {
        using var text = new StringWriter(CultureInfo.InvariantCulture);
        Serializer.Serialize(text, value);
        return text.ToString();
    }

    static JsonReader Open(StorageFormat format, byte[] data, int length) => format == StorageFormat.Bson
        ? new BsonDataReader(new MemoryStream(data, 0, length))
        : new JsonTextReader(new StringReader(Packing.Gunzip(data, length)));

    static byte[] ToBson(object value)
    {
        using var data = new MemoryStream();
        using (var writer = new BsonDataWriter(data))
            Serializer.Serialize(writer, value);
        return data.ToArray();
    }
}
