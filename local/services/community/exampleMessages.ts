/*
 * Turns compact text scripts into stored chat messages, so that an empty chat starts with
 * conversations to show. Each channel has one text block, which is split into lines, parsed by one
 * pattern and added oldest first. Times are counted back from the present, so the talk looks
 * recent whenever it is added. Replies are resolved against the ids of messages added earlier in
 * the same channel, so the lines have to be handled in order. Authors and reacting people come
 * from the simulated members, and game links from the list of published games.
 */
import type { ChannelId } from './channels.ts';
import type { CommunityContext } from './communityContext.ts';
import { getSimulatedMember } from './members.ts';

/**
 * The messages that the chat contains from the start, one a line: author, minutes since the previous message,
 * text.
 * - "^2" before the text: a reply to the message two lines above.
 * - "{like 3}" after the text: three people reacted with "like".
 * - "GAME6": replaced by the link to a published Playground game.
 */
const EXAMPLE_MESSAGES: Record<ChannelId, string> = {
  announcements: `
Nora 0 Version day! Widgets can now wear skins, and the store has a tab for what the community builds. {party 6} {love 3}
Nora 2900 Gift boxes are back. They open while you are live, so remember to look at the corner of your launcher. {fire 7}
Nora 4320 The league week now ends on Sunday at midnight in your own time zone. Thanks to everybody who asked for it. {like 8} {love 4}
`,
  general: `
mira_plays 0 Morning everybody! First coffee, then chaos.
benny.live 1 ^1 The right order.
emma_ontour 6 Hi, I am new here. Is the stream delay normal? My viewers see their gifts about two seconds later.
tomasz_tv 2 ^1 Two seconds is TikTok itself, nothing to worry about. Everything in the game happens at once. {like 3}
emma_ontour 1 Phew, thank you! {love 1}
sofia.streams 25 Yesterday somebody sent a Lion while I was explaining that nobody ever sends Lions. {haha 7}
kofi.plays 1 That is how it works. Say it again today.
aylin.k 0 Science needs a second try
hugo.enlive 44 Which game do you open a stream with? I always start with something quiet.
mira_plays 2 Towers. People understand it in three seconds, and the first gift already moves something. {like 4}
benny.live 1 Plinko, while I sort out my microphone
benny.live 0 which takes longer than it should
aylin.k 2 This one is from the Playground. GAME6 {like 3}
sofia.streams 12 @benny.live your microphone is a character of its own by now {haha 5}
benny.live 1 It has more fans than I do.
tomasz_tv 95 Tip for the evening people: turn the gift sounds down a little after ten. My neighbour now greets me again.
aylin.k 3 ^1 Mine asks who won.
hugo.enlive 60 Does anyone let the viewers pick the next game? I put a vote widget next to the camera and it doubled my comments. {fire 3} {like 2}
mira_plays 4 Yes, every Friday. Give them three choices and never more, otherwise nobody can decide.
hugo.enlive 1 Three. Noted.
emma_ontour 180 First stream with the launcher done!! 41 viewers and I forgot to say hello to all of them
mira_plays 1 ^1 41 on the first evening is great. Nobody minds the hello, they mind the goodbye. {love 3}
kofi.plays 2 Congratulations @emma_ontour! {party 4}
sofia.streams 1 welcome to the club, sleep is optional
aylin.k 240 Has anybody tried the boss battle with the whole chat against one streamer?
tomasz_tv 3 Twice. I lost twice. Ten out of ten.
benny.live 1 I was in that chat. We regret nothing. {haha 6}
kofi.plays 130 Small thing that helped me: I write the goal of the evening on the screen. People like finishing things.
sofia.streams 5 That, and a like goal that is low enough for the first ten minutes.
aylin.k 1 Mine is at 500 likes, then it doubles each time.
hugo.enlive 2 ^1 Stealing this.
tomasz_tv 600 Good morning from the night shift
mira_plays 2 You mean good night
tomasz_tv 0 I honestly no longer know {haha 4}
emma_ontour 75 How do you all deal with quiet hours? Between two and four there is nobody.
benny.live 3 I build things in Playground then, live. The few who are there get to decide what it becomes, and they come back to see it. {like 5}
emma_ontour 1 Oh, that is lovely. I will try it.
sofia.streams 4 Or you take a nap. Also valid.
kofi.plays 210 My dog walked onto the stream and got more gifts in a minute than I do in an hour
aylin.k 1 Hire the dog.
kofi.plays 1 He wants a share
hugo.enlive 0 Fair
mira_plays 90 Reminder for the league: only days of at least 20 minutes count. I lost one day to a 19-minute stream once and I still think about it. {wow 3}
tomasz_tv 2 Nineteen. Ouch.
benny.live 140 Who is live tonight? I would send my viewers over afterwards.
sofia.streams 2 Me, from eight!
hugo.enlive 1 nine-ish
benny.live 1 @sofia.streams deal. Prepare for fifty people asking about my microphone. {haha 2}
aylin.k 47 I changed my scene to the midnight skin and my chat noticed within one second. They notice everything.
emma_ontour 2 Mine noticed I had moved a plant.
kofi.plays 35 Does somebody have an idea for a like goal that is not “I do ten squats”? My knees are asking.
mira_plays 1 Read the next comment in an opera voice.
sofia.streams 1 Let them pick your next hat
hugo.enlive 1 ten squats, but the dog does them {haha 5}
tomasz_tv 28 Good luck to everyone going live tonight. Drink water. {love 4}
`,
  'going-live': `
hugo.enlive 0 Live in ten minutes with Plinko and too much tea!
sofia.streams 300 On air until ten: boss battle, chat against me. I will lose. {fire 3}
kofi.plays 200 Going live now. The dog is a guest again.
mira_plays 340 Tonight at eight: three games, one loser bracket, no mercy. {like 4}
`,
  help: `
emma_ontour 0 Where do I find the link for TikTok LIVE Studio?
tomasz_tv 3 In Studio, on the right: “Link”. Copy it and add it as a browser source. {like 2}
emma_ontour 2 Found it, thank you!
hugo.enlive 400 My widget is cut off on the right. What did I miss?
Nora 6 ^1 The link has a size of its own. Choose the one that matches your scene, and it will fit. {love 1}
hugo.enlive 3 That was it.
kofi.plays 900 Can two gifts trigger the same action?
aylin.k 4 One gift per action, but you can make a second action of your own that does the same.
`,
  showcase: `
mira_plays 0 My first Playground game is out: chat raises the rent, and the floor is lava. GAME0 {fire 6} {love 2}
benny.live 30 ^1 I played it for an hour. The rent is too high, like in real life. {haha 4}
aylin.k 800 Finished the little dragon! He breathes warm air and is proud of it. GAME14 {love 7}
sofia.streams 6 I would like to adopt him
kofi.plays 500 Cones that sing. That is the whole idea. GAME15
`,
  collabs: `
sofia.streams 0 Looking for two people for a team evening on Saturday. Any language, good mood required.
hugo.enlive 40 ^1 I am in!
aylin.k 12 me too, if it ends before midnight
tomasz_tv 700 Does anybody stream at night in Europe? I would love to hand over my viewers when I go to bed. {like 2}
`,
  lounge: `
benny.live 0 What is everybody having for dinner?
tomasz_tv 4 breakfast
mira_plays 2 Pasta. It is always pasta.
kofi.plays 300 Photo of the dog would go here if the chat could do photos. Imagine a very good dog. {love 6}
`,
};

/**
 * The groups are author, minutes, the optional number of lines to count up, text and reactions.
 * The text is matched lazily: a greedy group would swallow the reactions, because the last group
 * may also match nothing. “benny.live 1 ^1 The right order.” gives the author benny.live, 1
 * minute, 1 line up and no reactions.
 */
const MESSAGE_LINE = /^(\S+) (\d+) (?:\^(\d+) )?(.*?)((?: ?\{\w+ \d+\})*)$/;
const MINUTE_MS = 60_000;
/** How old the newest message of each channel is. */
const NEWEST_MINUTES = 18;

/**
 * Fills the chat when the community starts for the first time. `getGameUrl` returns the address of a
 * published game's page.
 */
export function addExampleMessages(
  { chatLog, serviceContext }: CommunityContext,
  getGameUrl: (id: string) => string,
): void {
  // A chat that already has messages is left alone, so a later start adds no second copy.
  if (!chatLog.isEmpty()) return;
  // `GAME6` means index 6 of this list, counted from zero, so the texts depend on the order in
  // which the games are listed. The highest number they use is 15.
  const games = serviceContext.publishedGames.list();
  // A reaction count takes that many people from the front of this list: “like 3” is always
  // mira_plays, benny.live and sofia.streams. With eight names here, a count above 8 still gives
  // eight people.
  const members = ['mira_plays', 'benny.live', 'sofia.streams', 'aylin.k', 'tomasz_tv', 'kofi.plays']
    .concat('emma_ontour', 'hugo.enlive')
    .map((name) => getSimulatedMember(name).id);
  for (const [channel, text] of Object.entries(EXAMPLE_MESSAGES) as [ChannelId, string][]) {
    const exampleLines = text
      .trim()
      .split('\n')
      .flatMap((line) => {
        // A line that doesn't fit gives null, and the empty array then lets the defaults apply.
        // The reply number has no default, since undefined marks a message that answers nobody.
        const [, author = '', minutes = '0', repliedLinesUp, body = '', reactionText = ''] =
          MESSAGE_LINE.exec(line) ?? [];
        // An empty author means that the line did not fit the pattern. It is left out without an
        // error, and a later “^” that counts across it then reaches one message too far.
        return author
          ? [
              {
                author,
                minutes: Number(minutes),
                linesUp: repliedLinesUp ? Number(repliedLinesUp) : null,
                body,
                reactionText,
              },
            ]
          : [];
      });
    // Starts so far back that the last message lands 18 minutes ago once all gaps are added. For
    // `announcements` the gaps are 0, 2900 and 4320, so the messages are 7238, 4338 and 18 minutes
    // old, apart from the added seconds.
    let time =
      serviceContext.now() -
      (NEWEST_MINUTES + exampleLines.reduce((sum, { minutes }) => sum + minutes, 0)) * MINUTE_MS;
    // Begins anew for each channel, so “^” can't reach into another one.
    const ids: number[] = [];
    for (const { author, minutes, linesUp, body: rawBody, reactionText } of exampleLines) {
      time += minutes * MINUTE_MS;
      // “{party 6} {love 3}” becomes two pairs: party with the first six ids, and love with the
      // first three of the same people.
      const reactions = [...reactionText.matchAll(/\{(\w+) (\d+)\}/g)].map(
        ([, key = '', count]) => [key, members.slice(0, Number(count))] as const,
      );
      // “^1” takes the last id added and “^2” the one before it, which works because the current
      // message's id is pushed only at the end. A number larger than the messages so far gives
      // undefined, and the message is then stored without a reply.
      const repliedId = linesUp === null ? undefined : ids.at(-linesUp);
      // The replacement is a function, so a “$” in an address is inserted as it is rather than
      // read as a pattern. An index past the end of the list passes an empty id to `getGameUrl`.
      const body = rawBody.replace(/GAME(\d+)/g, (_, index) => getGameUrl(games[Number(index)]?.id ?? ''));
      // Spreading `false` adds no key, so a message without a reply or reactions has neither
      // property.
      const { id } = chatLog.add({
        channel,
        userId: getSimulatedMember(author).id,
        body,
        // Add seconds, so that messages of the same minute stay in order.
        at: new Date(time + ids.length * 1000).toISOString(),
        ...(repliedId !== undefined && { replyTo: repliedId }),
        ...(reactions.length > 0 && { reactions: Object.fromEntries(reactions) }),
      });
      ids.push(id);
    }
  }
}
