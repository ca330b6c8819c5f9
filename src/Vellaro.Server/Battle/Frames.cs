using System.Buffers.Binary;
using System.Text;
using System.Text.Json;

namespace Vellaro.Server.Battle;

/// What goes over a battle's sockets. Two players exchange frames of one form: a code, a running number from 1, four numbers.
/// The relay reads code and number only, but for turns, perks and its own: it asks for frames that are missing, answers such questions, and
/// takes the reports of the end. What the server itself has to say is JSON behind the code 1.
internal static class Frames
{
    public const int Length = 21;
    public const byte Word = 1;
    public const byte FirstOperation = 2;
    public const byte Perk = 4;
    public const byte PerkTakenBack = 5;
    public const byte Turn = 10;
    public const byte Missing = 11;
    public const byte Result = 12;

    /// How long its sender's turn still lasts. Only the newest one counts, so none is kept.
    public const byte TimeLeft = 13;

    public static int NumberOf(byte[] frame) => At(frame, 0);

    /// One of the four numbers behind the running one, from 1.
    public static int At(byte[] frame, int place) => BinaryPrimitives.ReadInt32LittleEndian(frame.AsSpan(1 + place * 4));

    /// Please send everything behind this number again.
    public static byte[] AskBehind(int number)
    {
        var frame = new byte[Length];
        frame[0] = Missing;
        BinaryPrimitives.WriteInt32LittleEndian(frame.AsSpan(5), number);
        return frame;
    }

    public static byte[] Say(object word) => [Word, .. Encoding.UTF8.GetBytes(JsonSerializer.Serialize(word))];
}
