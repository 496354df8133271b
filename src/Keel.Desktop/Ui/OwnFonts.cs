using System.Collections.Concurrent;
using SkiaSharp;
using Svg.Skia.TypefaceProviders;

namespace Keel.Desktop;

/// <summary>
/// The fonts of the content, such as <c>fonts/Inter 500.otf</c>: family and weight. Texts and vector drawings take them before the
/// system's font of that name. Any thread may ask.
/// </summary>
internal sealed class OwnFonts(ContentFiles files) : ITypefaceProvider
{
    private readonly ConcurrentDictionary<string, SKTypeface?> _typefaces = new();

    public SKTypeface? Find(string family, int weight) =>
        _typefaces.GetOrAdd(
            $"{family} {weight}",
            name => files.Find($"fonts/{name}", ".otf") is { } file ? SKTypeface.FromData(SKData.CreateCopy(file.ReadBytes())) : null
        );

    /// <param name="fontFamily">The families of a drawing's text, the first choice first.</param>
    SKTypeface? ITypefaceProvider.FromFamilyName(
        string fontFamily,
        SKFontStyleWeight fontWeight,
        SKFontStyleWidth fontWidth,
        SKFontStyleSlant fontStyle
    ) =>
        fontFamily
            .Split(',', StringSplitOptions.TrimEntries)
            .Select(family => Find(family.Trim('\'', '"'), (int)fontWeight))
            .FirstOrDefault(static found => found is not null);
}
