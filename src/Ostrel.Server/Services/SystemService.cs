using System.Security.Cryptography;
using System.Text;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>What clients ask about the server itself, and the first steps of new players.</summary>
public sealed class SystemService(GameWorld world, ServerSettings settings)
{
    /// <summary>The bit of the first step. A name is free only once, whichever step brings it.</summary>
    private const long Named = 1;

    private const int MostSteps = 63;
    private const int MostFeedback = 50;

    /// <summary>Of all notes of a player together: each new one rewrites them all.</summary>
    private const int MostFeedbackCharacters = 20_000;

    /// <param name="clientTime">Only for the client, which sees when it asked.</param>
    public ServerTimestamp Timestamp(long clientTime) => new() { TimeZone = world.Clock.Zone, Timestamp = world.Clock.UnixNow };

    /// <summary>Marks a step as done. Clients repeat steps, which changes nothing.</summary>
    public DoNewbieStepResponse DoNewbieStep(Session caller, DoNewbieStepRequest request) =>
        world.Serve(
            caller,
            player =>
            {
                if (request.Step is < 0 or > MostSteps)
                    throw new Refusal(Constants.UnexpectedNewbieStep);
                long done = player.Items["newbie_step"];
                long step = request.Step == 0 ? 0 : 1L << (int)(request.Step - 1);
                if (request.Data is { Length: > 0 } && (done & Named) == 0)
                {
                    NameNation choice = WireMessage.Decode<NameNation>(request.Data);
                    world.People.Name(player, choice.Name, choice.Nation);
                    step |= Named;
                }
                player.Items.Set("newbie_step", done | step);
                return new DoNewbieStepResponse { Success = true };
            }
        );

    /// <summary>The notice of the login screen, for those who went past it.</summary>
    public Notices GetNotices()
    {
        var notices = new Notices();
        if (settings.Notice.Split('\n', 3, StringSplitOptions.TrimEntries) is [{ Length: > 0 } title, _, var text])
            notices.Items.Add(
                new Notice
                {
                    Id = StableId(settings.Notice),
                    Title = title,
                    Label = title,
                    Content = text,
                    Template = "word",
                }
            );
        return notices;
    }

    public SimpleResponse Feedback(Session caller, FeedbackInfo feedback) =>
        world.Serve(
            caller,
            player =>
            {
                if (string.IsNullOrEmpty(feedback.Content))
                    throw new Refusal(Constants.PlayerFeedbackTypeError);
                List<FeedbackNote> notes = player.Get<FeedbackNotes>().Notes;
                notes.Add(new FeedbackNote(world.Clock.UnixNow, feedback.QuestionType, feedback.Content, feedback.AttchInfo ?? ""));
                while (notes.Count > MostFeedback || notes.Sum(note => note.Text.Length + note.Details.Length) > MostFeedbackCharacters)
                    notes.RemoveAt(0);
            }
        );

    /// <summary>This server has no code for clients, so whatever they hold is up to date.</summary>
    public SimpleResponse SetLuaPatchCodes(int version) => new() { Success = true };

    /// <summary>Clients remember by the id what was read, so a text keeps it for ever.</summary>
    private static long StableId(string text) => BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    [SavedAs("FeedbackNotes")]
    private sealed class FeedbackNotes
    {
        public List<FeedbackNote> Notes { get; set; } = [];
    }

    private sealed record FeedbackNote(long At, int Kind, string Text, string Details);
}
