using System.Numerics;
using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests;

/// <remarks>This part looks at the screen and presses what is on it.</remarks>
public sealed partial class PlayedGame
{
    private const int MostPrompts = 20;

    public Node Root => Engine.Scenes.Find(UiRoot.Name)!;

    /// <summary>What the player sees in port, in a battle or on the way there.</summary>
    public Node? View => Engine.Scenes.Find(UiRoot.Name) ?? Engine.Scenes.Find(UiRoot.Loading);

    public bool OffersLogin() => Find<ServerSelectionPanel>() is not null;

    /// <summary>The newest of its kind that is shown now, or none.</summary>
    public T? Find<T>()
        where T : Component => View?.AllBelow<T>().LastOrDefault(found => found.IsShown);

    /// <summary>Waits until one of its kind is shown.</summary>
    public T Shown<T>()
        where T : Component
    {
        Engine.Play(seconds: 0.05);
        PlayUntil(() => Find<T>() is not null, typeof(T).Name);
        return Find<T>()!;
    }

    /// <summary>Waits until a panel shows its button of that name, and clicks it.</summary>
    public void Press<T>(string button)
        where T : Component
    {
        Shown<T>();
        PlayUntil(() => Find<T>()?.Node.Part<Button>(button).Node.ActiveInTree == true, $"{typeof(T).Name}'s {button}");
        Find<T>()!.Node.Part<Button>(button).Click();
    }

    /// <summary>Waits for the message of a key, and gives its panel.</summary>
    public ConfirmPanel Message(string key)
    {
        PlayUntil(
            () => ConfirmPanel.current is { } panel && panel.Exists() && panel.TextLabel.Text.StartsWith(Engine.Texts[key].Split('{')[0]),
            $"the message {key}"
        );
        PlayUntil(() => !Engine.Ui.Locks.IsLocked, $"the message {key} to take clicks");
        return ConfirmPanel.current!;
    }

    /// <summary>A click on its middle would reach the button.</summary>
    public bool IsOnTop(Button button)
    {
        Vector2 middle = button.Node.GetAbove<Screen>()!.ToWindow(button.Node.Need<Widget>().RectIn(null).Center);
        return Engine.Ui.Pointers.Find(middle)?.Node == button.Node;
    }

    /// <summary>Closes what the player is shown one after the other, such as rewards.</summary>
    /// <param name="shown">Runs before the first and after each.</param>
    public void ClosePrompts(Action? shown = null)
    {
        shown?.Invoke();
        for (int prompt = 0; prompt < MostPrompts && PromptQueue.OfScene().IsBusy; prompt++)
        {
            Engine.Input.Update([], keysDown: [Key.Escape]);
            Engine.Input.Update([]);
            Play(seconds: 1, frameLength: 0.05);
            shown?.Invoke();
        }
    }

    /// <summary>Waits for the line of a key that goes by itself.</summary>
    public void AwaitNotice(string key) => PlayUntil(() => Find<ContentTips>()?.Content.Text == Localized.Text(key), $"the notice {key}");
}
