namespace Engine.Synthesis;

/// <summary>A value that moves softly through given points: "0:-2,.1:3" is -2 at 0 s and 3 from .1 s on.</summary>
sealed class Curve
{
    readonly double[] _times, _values;

    public Curve(double[][] points)
    {
        _times = Array.ConvertAll(points, point => point[0]);
        _values = Array.ConvertAll(points, point => point[1]);
    }

    public double At(double time)
    {
        if (_times.Length == 0)
            return 0;
        int next = 0;
        while (next < _times.Length && _times[next] <= time)
            next++;
        if (next == 0)
            return _values[0];
        if (next == _times.Length)
            return _values[^1];
        double x = (time - _times[next - 1]) / (_times[next] - _times[next - 1]);
        return _values[next - 1] + (_values[next] - _values[next - 1]) * x * x * (3 - 2 * x);
    }
}
