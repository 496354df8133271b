namespace Orvanta.Common.Battle;

public enum ValueType
{
    /// <summary>A share of the property's base value.</summary>
    Ratio = 0,
    Numerical = 1,
}

/// <summary>The amount of a change.</summary>
public readonly record struct ValueInfo(ValueType Type, double Value)
{
    public static ValueInfo Ratio(double value) => new(ValueType.Ratio, value);

    public static ValueInfo Numerical(double value) => new(ValueType.Numerical, value);

    /// <summary>From the numbers that effects and statuses carry.</summary>
    public static ValueInfo Of(double type, double value) => new((long)type == 1 ? ValueType.Numerical : ValueType.Ratio, value);

    /// <exception cref="FormatException">There is no such type.</exception>
    public static ValueInfo Of(string type, double value) =>
        Enum.TryParse<ValueType>(type, ignoreCase: true, out ValueType known)
            ? new(known, value)
            : throw new FormatException($"no change is \"{type}\"");

    /// <summary>The sum of two amounts of one kind; null for two kinds.</summary>
    public static ValueInfo? operator +(ValueInfo one, ValueInfo other) =>
        one.Type == other.Type ? one with { Value = one.Value + other.Value } : null;

    /// <summary>What the change adds to a value with the given base.</summary>
    public double AmountOn(double initialValue) => Type == ValueType.Numerical ? Value : Value * initialValue;
}
