/*
 * Checks how WriteToStringBuilder prints a stack frame, with full or short type names and with or
 * without a link to the source position. Nested.Run supplies a real frame whose parameter types
 * are known.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class DebugTests : ToolkitTest
{
    [Fact]
    public void A_call_is_written_with_its_types_and_its_place()
    {
        var text = new StringBuilder();
        var frame = Nested.Run(1, "a");

        frame.WriteToStringBuilder(text, useFullNames: true, skipAddingFilename: true);
        Assert.Equal("\nToolkit.Tests.Tools.DebugTests/Nested:Run (System.Int32,System.String)", text.ToString());

        text.Clear();
        frame.WriteToStringBuilder(text, useFullNames: false, skipAddingFilename: false);
        // The folder and line number differ between machines and edits, so the pattern leaves them
        // open; \1 and \2 only demand that the visible text repeats the file and line of the link.
        Assert.Matches("""^\nNested:Run \(Int32,String\) \(at <a href="(.*DebugTests.cs)" line="(\d+)">\1:\2</a>\)$""", text.ToString());
    }

    static class Nested
    {
        /// <summary>
        /// If the JIT inlined Run, frame 0 would be the test method instead.
        /// </summary>
        [MethodImpl(MethodImplOptions.NoInlining)]
        public static StackFrame Run(int count, string label) => new(0, needFileInfo: true);
    }
}
