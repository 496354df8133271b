/*
 * Converts a column's value to the type of one field or property and stores it in a record. Of
 * picks the converter from the member's type, once per member; TrySet then picks the TryConvert
 * overload from the column's kind, and a setter compiled at construction stores the result. A
 * setter holds nothing of a row or record, so the same one serves row after row. A value that does
 * not fit comes back as false, with the member untouched, and the caller decides what follows.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Reflection.Emit;
using Orvanta.Db;

namespace Orvanta.Common;

/// <summary>Sets one member of a record from a column, converting by the column's kind and the member's type.</summary>
internal abstract class MemberSetter(string name)
{
    public string Name { get; } = name;

    /// <returns>False when the column's value does not convert; a NULL leaves the member as it is.</returns>
    public abstract bool TrySet(object record, DbQuery row, int column);

    public static MemberSetter Of(FieldInfo field) => Of(field, field.FieldType);

    public static MemberSetter Of(PropertyInfo property) => Of(property, property.PropertyType);

    /// <summary>
    /// The arms are tried in order, and the enum test has to come first: Type.GetTypeCode gives an
    /// enum the code of its underlying integer, so an int-based enum would otherwise be handled as
    /// Integer&lt;int&gt;. Types without an arm, such as decimal, DateTime or int?, end as
    /// Unconvertible.
    /// </summary>
    private static MemberSetter Of(MemberInfo member, Type type) =>
        Type.GetTypeCode(type) switch
        {
            _ when type.IsEnum => new Unconvertible(member.Name),
            TypeCode.SByte => new Integer<sbyte>(member),
            TypeCode.Byte => new Integer<byte>(member),
            TypeCode.Int16 => new Integer<short>(member),
            TypeCode.UInt16 => new Integer<ushort>(member),
            TypeCode.Int32 => new Integer<int>(member),
            TypeCode.UInt32 => new Integer<uint>(member),
            TypeCode.Int64 => new Integer<long>(member),
            TypeCode.UInt64 => new Integer<ulong>(member),
            TypeCode.Single => new Real<float>(member),
            TypeCode.Double => new Real<double>(member),
            TypeCode.Boolean => new Truth(member),
            TypeCode.String => new Text(member),
            _ when type == typeof(byte[]) => new Bytes(member),
            _ => new Unconvertible(member.Name),
        };

    /// <summary>
    /// Builds the equivalent of (record, value) =&gt; ((Declaring)record).Member = value as IL, so
    /// that storing needs neither reflection per row nor boxing of the value. The final true skips
    /// visibility checks, which lets members that are not public be set too.
    /// </summary>
    private static Action<object, TValue> Compile<TValue>(MemberInfo member)
    {
        var method = new DynamicMethod("Set" + member.Name, null, [typeof(object), typeof(TValue)], typeof(MemberSetter), true);
        var code = method.GetILGenerator();
        code.Emit(OpCodes.Ldarg_0);
        // The record arrives as object; one of another type fails here with an
        // InvalidCastException before anything is stored.
        code.Emit(OpCodes.Castclass, member.DeclaringType!);
        code.Emit(OpCodes.Ldarg_1);
        // A property must have a setter, since SetMethod is used without a null check.
        if (member is FieldInfo field)
            code.Emit(OpCodes.Stfld, field);
        else
            code.Emit(OpCodes.Callvirt, ((PropertyInfo)member).SetMethod!);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Action<object, TValue>>();
    }

    private abstract class Typed<TValue>(MemberInfo member) : MemberSetter(member.Name)
    {
        private readonly Action<object, TValue> _set = Compile<TValue>(member);

        public override bool TrySet(object record, DbQuery row, int column)
        {
            TValue value;
            switch (row.KindAt(column))
            {
                case ColumnKind.Integer:
                    if (!TryConvert(row.GetInt(column), out value))
                        return false;
                    break;
                case ColumnKind.Real:
                    if (!TryConvert(row.GetDouble(column), out value))
                        return false;
                    break;
                case ColumnKind.Blob:
                    // A NULL counts as success and returns before _set, so the member keeps the
                    // value its constructor gave it.
                    if (row.GetBytes(column) is not { } bytes)
                        return true;
                    if (!TryConvert(bytes, out value))
                        return false;
                    break;
                // Text and NULL columns both land here; GetString returns null for a NULL, which
                // again leaves the member alone.
                default:
                    if (row.GetString(column) is not { } text)
                        return true;
                    if (!TryConvert(text, out value))
                        return false;
                    break;
            }
            // Reached only after a successful conversion, so a refused value cannot overwrite the
            // member with the converter's placeholder.
            _set(record, value);
            return true;
        }

        protected abstract bool TryConvert(long integer, out TValue value);

        protected abstract bool TryConvert(double real, out TValue value);

        protected abstract bool TryConvert(string text, out TValue value);

        /// <summary>
        /// Refuses blobs unless a converter overrides this; Bytes is the one that does.
        /// </summary>
        protected virtual bool TryConvert(byte[] bytes, out TValue value)
        {
            value = default!;
            return false;
        }
    }

    private sealed class Integer<TValue>(MemberInfo member) : Typed<TValue>(member)
        where TValue : IBinaryInteger<TValue>
    {
        protected override bool TryConvert(long integer, out TValue value)
        {
            // Saturating clamps instead of throwing, and converting back shows whether it clamped:
            // 300 for a byte becomes 255, which is not 300, so the result is false; -1 for a uint
            // becomes 0 and fails likewise.
            value = TValue.CreateSaturating(integer);
            return long.CreateSaturating(value) == integer;
        }

        protected override bool TryConvert(double real, out TValue value)
        {
            // Fractions are rounded, not refused, with halves going to the even neighbour: 2.5
            // gives 2 and 3.5 gives 4. The range check then compares with the rounded number, so
            // 300.4 fails for a byte; NaN fails because it equals nothing.
            var whole = Math.Round(real, MidpointRounding.ToEven);
            value = TValue.CreateSaturating(whole);
            return double.CreateSaturating(value) == whole;
        }

        /// <summary>
        /// Allows surrounding white space and a leading sign, so " -12 " gives -12, while "1.0" and
        /// "1,000" are refused. Text out of the type's range is refused too.
        /// </summary>
        protected override bool TryConvert(string text, out TValue value) =>
            TValue.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value!);
    }

    private sealed class Real<TValue>(MemberInfo member) : Typed<TValue>(member)
        where TValue : IBinaryFloatingPointIeee754<TValue>
    {
        protected override bool TryConvert(long integer, out TValue value)
        {
            // Lost precision is not treated as a failure: 16777217 becomes 16777216 in a float.
            value = TValue.CreateSaturating(integer);
            return true;
        }

        protected override bool TryConvert(double real, out TValue value)
        {
            value = TValue.CreateSaturating(real);
            return true;
        }

        /// <summary>
        /// The invariant culture fixes the dot as decimal point whatever the machine's settings:
        /// "1,234.5" gives 1234.5, and "1e3" gives 1000.
        /// </summary>
        protected override bool TryConvert(string text, out TValue value) =>
            TValue.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out value!);
    }

    private sealed class Truth(MemberInfo member) : Typed<bool>(member)
    {
        protected override bool TryConvert(long integer, out bool value)
        {
            value = integer != 0;
            return true;
        }

        protected override bool TryConvert(double real, out bool value)
        {
            value = real != 0;
            return true;
        }

        /// <summary>
        /// Accepts the words true and false in any letter case; the text "1" is refused although
        /// the number 1 counts as true.
        /// </summary>
        protected override bool TryConvert(string text, out bool value) => bool.TryParse(text, out value);
    }

    private sealed class Text(MemberInfo member) : Typed<string>(member)
    {
        protected override bool TryConvert(long integer, out string value)
        {
            value = integer.ToString(CultureInfo.InvariantCulture);
            return true;
        }

        protected override bool TryConvert(double real, out string value)
        {
            // The invariant culture keeps 1.5 as "1.5" on machines that write a decimal comma.
            value = real.ToString(CultureInfo.InvariantCulture);
            return true;
        }

        protected override bool TryConvert(string text, out string value)
        {
            value = text;
            return true;
        }
    }

    private sealed class Bytes(MemberInfo member) : Typed<byte[]>(member)
    {
        protected override bool TryConvert(long integer, out byte[] value) => Fail(out value);

        protected override bool TryConvert(double real, out byte[] value) => Fail(out value);

        protected override bool TryConvert(string text, out byte[] value) => Fail(out value);

        protected override bool TryConvert(byte[] bytes, out byte[] value)
        {
            // The record receives this very array, not a copy.
            value = bytes;
            return true;
        }

        private static bool Fail(out byte[] value)
        {
            value = [];
            return false;
        }
    }

    private sealed class Unconvertible(string name) : MemberSetter(name)
    {
        /// <summary>
        /// Succeeds only when there is nothing to store, so a NULL passes quietly while an actual
        /// value is reported as not converted. The member is not set in either case.
        /// </summary>
        public override bool TrySet(object record, DbQuery row, int column) => row.Value(column) is null;
    }
}
