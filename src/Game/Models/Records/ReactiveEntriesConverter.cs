using Engine;
using Newtonsoft.Json;

namespace Game.Models;

/// <summary>Reads saved values into the entries that exist already, so that everybody who follows an entry goes on following it.</summary>
sealed class ReactiveEntriesConverter<TKey, TValue> : JsonConverter<ReactiveDictionary<TKey, ReactiveValue<TValue>>> where TKey : notnull
{
    public override bool CanWrite => false;

    public override ReactiveDictionary<TKey, ReactiveValue<TValue>> ReadJson(JsonReader reader, Type objectType,
        ReactiveDictionary<TKey, ReactiveValue<TValue>>? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        var entries = existingValue ?? [];
        foreach (var (key, stored) in serializer.Deserialize<Dictionary<TKey, ReactiveValue<TValue>>>(reader) ?? [])
        {
            if (entries.TryGetValue(key, out var entry))
                entry.Value = stored.Value;
            else
                entries.Add(key, stored);
        }
        return entries;
    }

    public override void WriteJson(JsonWriter writer, ReactiveDictionary<TKey, ReactiveValue<TValue>>? value, JsonSerializer serializer) =>
        throw new NotSupportedException();
}
