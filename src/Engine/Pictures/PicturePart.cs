namespace Engine;

/// <summary>A rectangle of a picture, in pixels of its page. Nothing shines through a solid one.</summary>
readonly record struct PicturePart(Vector2 Min, Vector2 Max, bool IsSolid)
{
    /// <summary>Pixels around a cell that have a say in it: drawing mixes neighbours, and may cut a little beside the cell.</summary>
    const int Margin = 3;

    /// <summary>The smallest side in pixels of a picture that is worth taking apart.</summary>
    const int LeastSide = 64;

    enum Kind : byte
    {
        Empty,
        Mixed,
        Solid,
    }

    /// <summary>
    /// Finds what remains of a picture without its empty cells, the largest solid part first. None for a small picture, which is drawn
    /// whole.
    /// </summary>
    public static unsafe PicturePart[] Find(uint* pixels, int width, int height, int rowLength, Vector2 place)
    {
        if (Math.Min(width, height) < LeastSide)
            return [];
        var cell = Math.Max(width, height) > 256 ? 32 : 8;
        var (columns, rows) = ((width + cell - 1) / cell, (height + cell - 1) / cell);
        var cells = new Kind[columns * rows];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = Look(pixels, width, height, rowLength, i % columns * cell, i / columns * cell, cell);
        var parts = new List<PicturePart>();
        var (best, bestSize) = (0, 0);
        for (var i = 0; i < cells.Length; i++)
            if (cells[i] == Kind.Solid && Reach(cells, columns, i) is var (across, down) && across * down > bestSize)
                (best, bestSize) = (i, across * down);
        if (bestSize > 0)
            Take(best);
        for (var i = 0; i < cells.Length; i++)
            if (cells[i] != Kind.Empty)
                Take(i);
        return [.. parts];

        void Take(int first)
        {
            var isSolid = cells[first] == Kind.Solid;
            var (across, down) = Reach(cells, columns, first);
            for (var row = 0; row < down; row++)
                cells.AsSpan(first + row * columns, across).Clear();
            var corner = new Vector2(first % columns, first / columns);
            var end = Vector2.Min((corner + new Vector2(across, down)) * cell, new(width, height));
            parts.Add(new(place + corner * cell, place + end, isSolid));
        }
    }

    /// <summary>How many cells of one kind lie side by side, and how many such rows below each other.</summary>
    static (int Across, int Down) Reach(Kind[] cells, int columns, int first)
    {
        var kind = cells[first];
        var across = cells.AsSpan(first, columns - first % columns).IndexOfAnyExcept(kind);
        if (across < 0)
            across = columns - first % columns;
        var down = 1;
        while (first + down * columns < cells.Length && !cells.AsSpan(first + down * columns, across).ContainsAnyExcept(kind))
            down++;
        return (across, down);
    }

    static unsafe Kind Look(uint* pixels, int width, int height, int rowLength, int x, int y, int cell)
    {
        var (left, top) = (Math.Max(x - Margin, 0), Math.Max(y - Margin, 0));
        var (right, bottom) = (Math.Min(x + cell + Margin, width), Math.Min(y + cell + Margin, height));
        var isEmpty = true;
        var isSolid = x > 0 && y > 0 && x + cell < width && y + cell < height;   // its edge may lie between the pixels of the screen
        for (var row = top; row < bottom && (isEmpty || isSolid); row++)
        {
            var line = new ReadOnlySpan<uint>(pixels + (long)row * rowLength + left, right - left);
            isEmpty = isEmpty && !line.ContainsAnyExcept(0u);
            isSolid = isSolid && !line.ContainsAnyInRange(0u, 0xFEFFFFFF);
        }
        return isEmpty ? Kind.Empty : isSolid ? Kind.Solid : Kind.Mixed;
    }
}
