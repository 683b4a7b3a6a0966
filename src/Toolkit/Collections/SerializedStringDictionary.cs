namespace Varnholt.Tools.Collections;

/// <summary>Texts by name, writable by content.</summary>
public class SerializedStringDictionary : EngineSerializedDictionary<string, string>;
