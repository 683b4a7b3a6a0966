namespace Varnholt.Tools.ExceptionExtensions;

/// <summary>The one-line guard for arguments of any type; a plain value never fails it.</summary>
public static class ArgumentNullExtension
{
    public static void ThrowIfNullArgument<T>(this T argumentValue, string argumentName)
    {
        if (argumentValue is null)
            throw new ArgumentNullException(argumentName);
    }
}
