/*
 * Builds a protobuf-net model of our message classes from the schema, not from the classes'
 * attributes, so that StockLibraryTests has a second encoder to compare with.
 */
using Orvanta.Common.proto;
using Orvanta.ProtoGen;
using ProtoBuf.Meta;

namespace Orvanta.Common.Tests.Proto;

/// <summary>Our message classes as a common Protocol Buffers library serialises them, told the same schema.</summary>
internal static class StockModel
{
    /// <param name="packed">Writes repeated numbers as blocks, as newer peers may.</param>
    public static RuntimeTypeModel Build(bool packed = false)
    {
        var model = RuntimeTypeModel.Create();
        // Otherwise the library would leave out zeros, which our messages write unless the schema
        // declares them as default.
        model.UseImplicitZeroDefaults = false;
        foreach (MessageDeclaration message in SchemaFiles.Load().SelectMany(file => file.Messages))
        {
            MetaType type = model.Add(ProtobufSerializer.FindType(message.Name)!, applyDefaultBehaviour: false);
            foreach (Field field in message.Fields)
            {
                ValueMember member = type.AddField(field.Number, field.Name);
                if (field.Default is not null)
                    member.DefaultValue = DefaultOf(field);
                // Strings, bytes and nested messages carry a length each and cannot be packed.
                member.IsPacked = packed && field.Repeated && field.Kind.WireType != "Block";
            }
        }
        return model;
    }

    /// <summary>
    /// Whatever is not a string, bool or float is read as int, so an enumeration's default must
    /// stand in the schema as a number, not a name.
    /// </summary>
    private static object DefaultOf(Field field) =>
        field.Type switch
        {
            "string" => field.Default!.Trim('"'),
            "bool" => bool.Parse(field.Default!),
            "float" => float.Parse(field.Default!),
            _ => int.Parse(field.Default!),
        };
}
