/*
 * Writes the statements in the order given, each as an sql element with its name as an attribute.
 */
using System.Text;
using System.Xml;

namespace Ostrel.Content.Tables;

/// <summary>Writes client-sql.xml, from which the game takes its statements by name.</summary>
public static class StatementFile
{
    public static void Write(string path, IEnumerable<Statement> statements)
    {
        // No byte order mark and a fixed line break keep the output the same on every system.
        using var xml = XmlWriter.Create(
            path,
            new XmlWriterSettings
            {
                Indent = true,
                Encoding = new UTF8Encoding(false),
                NewLineChars = "\n",
            }
        );
        xml.WriteStartElement("sqls");
        foreach (Statement statement in statements)
        {
            xml.WriteStartElement("sql");
            xml.WriteAttributeString("name", statement.Name);
            // CDATA keeps comparisons such as < readable, without escapes.
            xml.WriteCData(statement.Sql);
            xml.WriteEndElement();
        }

        xml.WriteEndElement();
    }
}
