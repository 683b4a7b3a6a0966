using System.Diagnostics;
using System.Linq;
using System.Text;

namespace Varnholt.Tools;

public static class StackFrameExtensions
{
    /// <summary>Writes one call of a stack as a line of its own, with a link to its source when that is known.</summary>
    public static void WriteToStringBuilder(
        this StackFrame frame, StringBuilder builder, bool useFullNames, bool skipAddingFilename)
    {
        if (frame.GetMethod() is not { } method)
            return;

        var parameters = method.GetParameters().Select(parameter => NameOf(parameter.ParameterType, useFullNames));
        builder.Append($"\n{NameOf(method.DeclaringType, useFullNames)}:{method.Name} ({string.Join(',', parameters)})");

        if (skipAddingFilename || frame.GetFileName() is not { } path)
            return;
        path = path.Replace('\\', '/');
        int line = frame.GetFileLineNumber();
        builder.Append($" (at <a href=\"{path}\" line=\"{line}\">{path}:{line}</a>)");
    }

    static string NameOf(Type? type, bool full) => ((full ? type?.FullName : type?.Name) ?? "").Replace('+', '/');
}
