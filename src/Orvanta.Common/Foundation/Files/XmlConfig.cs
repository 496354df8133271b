using System.Xml.Linq;

namespace Orvanta.Common;

/// <summary>A record read from an XML element; it keeps every attribute.</summary>
public class XmlConfig
{
    public Dictionary<string, string> Attrs { get; } = [];

    public virtual void Read(XElement element)
    {
        foreach (XAttribute attribute in element.Attributes())
            Attrs[attribute.Name.LocalName] = attribute.Value;
    }
}
