using Keel;

namespace Ostrel.Client.Platform;

/// <summary>
/// Stands for a web page, over everything else: its title, the text that the game has of it, and the way to the page itself in
/// the player's browser.
/// </summary>
/// <remarks>
/// A page is known by the key of its title. Its sections are the texts KEY_1 and KEY_1_text, KEY_2 and so on.
/// </remarks>
public sealed class WebPagePanel : Component
{
    /// <summary>Above and below the sections.</summary>
    private const float FrameHeight = 396;

    /// <summary>As high as its sections need, up to <see cref="Tallest"/>; then they scroll.</summary>
    public Widget Window = null!;
    public float Tallest;
    public Label Title = null!;
    public Template Section = null!;
    public Node Sections = null!;
    public Node BrowserButton = null!;

    /// <summary>Shows the player where the browser would take him.</summary>
    public Label Host = null!;

    /// <summary>Empty for a page that only the game has.</summary>
    public string Address { get; private set; } = "";

    public Signal Closed { get; } = new();

    public void Close()
    {
        Node.Destroy();
        Closed.Raise();
    }

    internal static T Open<T>([NameOf("template")] string template)
        where T : Component => UiRoot.Open<T>(template) ?? throw new InvalidOperationException($"this scene has no screen for {template}");

    /// <param name="values">Fill the placeholders of the page's texts.</param>
    internal void Show([NameOf("text")] string page, string? address, params ReadOnlySpan<object?> values)
    {
        Title.Key = page;
        Sections.DestroyChildren();
        for (int number = 1; Engine.Texts.Has($"{page}_{number}"); number++)
        {
            Node section = Section.Spawn(Sections);
            section.Part<Label>("Heading").Key = $"{page}_{number}";
            section.Part<Label>("Text").Text = Localized.Text($"{page}_{number}_text", values);
        }
        Sections.Need<Table>().Arrange();
        Window.Height = Math.Min(Tallest, FrameHeight + Sections.Need<Widget>().Height);
        string? host = WebAddress.HostOf(address);
        (Address, Host.Text) = host is null ? ("", "") : (address!, host);
        BrowserButton.Active = host is not null;
    }

    private void OnBrowserClick()
    {
        if (!Engine.Browser.Open(Address))
            GameUtil.Infor("page_no_browser");
    }
}
