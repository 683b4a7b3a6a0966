using System.Buffers;
using System.Globalization;
using System.IO;
using System.Text;
using Varnholt.Tools;

namespace Services.Storage;

/// <summary>Turns records into JSON in the middle of play. It uses the same memory each time, so that there is little garbage.</summary>
sealed class JsonNotepad
{
    const int Room = 32 * 1024;   // letters; larger records leave some garbage

    readonly StringBuilder _text = new(Room);
    readonly StringWriter _writer;
    readonly Encoder _encoder = Encoding.UTF8.GetEncoder();

    public JsonNotepad() => _writer = new(_text, CultureInfo.InvariantCulture);

    public LentJson Write(object record)
    {
        _text.Clear();
        ConvertersInstaller.Serializer.Serialize(_writer, record);
        var buffer = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(_text.Length));
        var length = 0;
        // The encoder remembers half a letter, because one can lie across two chunks.
        foreach (var chunk in _text.GetChunks())
            length += _encoder.GetBytes(chunk.Span, buffer.AsSpan(length), flush: false);
        return new(buffer, length);
    }
}

/// <summary>JSON in borrowed memory, which goes back when this is disposed.</summary>
sealed class LentJson(byte[] buffer, int length) : IDisposable
{
    public ReadOnlySpan<byte> Text => buffer.AsSpan(0, length);

    public void Dispose() => ArrayPool<byte>.Shared.Return(buffer);
}
