namespace Orvanta.Common;

public enum ResourceType
{
    Text = 1,
    Zip = 2,
}

/// <summary>One file of the game's resources and its digest, 32 upper-case hexadecimal digits.</summary>
public sealed class ResourceFile
{
    public required string Name { get; init; }

    public ResourceType Type { get; init; }

    public string Url { get; init; } = "";

    /// <summary>The folder that holds the file.</summary>
    public required string Path { get; init; }

    public string MD5 => field ??= CalcMd5(Path + "/" + Name);

    public static string CalcMd5(string fileName)
    {
        using FileStream file = File.OpenRead(fileName);
        return CalcMd5(file);
    }

    /// <summary>The digest from the stream's position to its end; empty when reading fails, with a log line.</summary>
    public static string CalcMd5(Stream s)
    {
        try
        {
            return Convert.ToHexString(System.Security.Cryptography.MD5.HashData(s));
        }
        catch (Exception error)
        {
            Log.Default.Error(error);
            return "";
        }
    }

    /// <summary>The whole rest of a stream, which then stands at its start again where it can.</summary>
    public static byte[] StreamToBytes(Stream stream)
    {
        byte[] bytes = Util.ReadBytes(stream);
        if (stream.CanSeek)
            stream.Position = 0;
        return bytes;
    }
}
