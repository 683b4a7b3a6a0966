using System.Globalization;
using Newtonsoft.Json.Converters;

namespace Varnholt.Tools;

/// <summary>Stores dates in the ISO 8601 form, the same in every country.</summary>
public class InvariantDateTimeConverter : IsoDateTimeConverter
{
    public InvariantDateTimeConverter() => Culture = CultureInfo.InvariantCulture;
}
