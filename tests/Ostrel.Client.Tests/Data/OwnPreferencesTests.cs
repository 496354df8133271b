/*
 * Checks that seen-today marks tell apart two player records with the same id but different
 * creation times, and that a mark stored by hand under the bare id still counts for the first of
 * them.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class OwnPreferencesTests
{
    [Fact]
    public void What_was_seen_on_one_server_is_news_on_another_and_marks_of_earlier_versions_stay()
    {
        using var game = new TestGame();
        PlayerInfo own = game.Player.Info!,
            abroad = new() { Id = own.Id, CreatedAt = own.CreatedAt + 1 };
        // Writes the mark directly, with the id before the name as its key and the server's date
        // as its value.
        game.Engine.Preferences.Set($"{own.Id}Cards", $"{OnlineManager.ServerNow:yyyyMMdd}");
        Assert.True(OwnPreferences.WasSeenToday("Cards"));

        game.Player.Info = abroad;
        Assert.False(OwnPreferences.WasSeenToday("Cards"));
        OwnPreferences.NoteSeenToday("Letter");

        game.Player.Info = own;
        Assert.Equal((true, false), (OwnPreferences.WasSeenToday("Cards"), OwnPreferences.WasSeenToday("Letter")));
    }
}
