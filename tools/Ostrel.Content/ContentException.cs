namespace Ostrel.Content;

/// <summary>A mistake in the content that leaves a step nothing to go on with; others are collected in the <see cref="Report"/>.</summary>
public sealed class ContentException(Source at, string message) : Exception(message)
{
    public Source At => at;
}
