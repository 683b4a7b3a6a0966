namespace Varnholt.Tools.Collections;

/// <summary>An <see cref="EngineSerializedDictionary{TKey, TValue}"/> whose values may be of types below the declared one.</summary>
public class EngineSerializedRefDictionary<TKey, TValue> : EngineSerializedDictionary<TKey, TValue> where TKey : notnull;
