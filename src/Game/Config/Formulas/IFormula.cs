namespace Game.Config;

/// <summary>A number that depends on none to three others.</summary>
public interface IFormula
{
    double Evaluate(double x);

    double Evaluate();

    double Evaluate(double x, double y, double z);

    double Evaluate(double x, double y);
}
