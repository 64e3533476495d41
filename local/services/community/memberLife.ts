/*
 * Makes the simulated members seem alive: they answer messages, react to them and start small
 * talk. A message reaches the listener, which works out who was addressed and schedules typing, an
 * answer and a reaction through `after`. A separate interval posts small talk while somebody is
 * connected. Both draw from one random generator and put their delays into one set of timers.
 */
import { seededRandom } from '../../room/random.ts';
import type { ChannelId } from './channels.ts';
import { type Hall, PLACES } from './hall.ts';
import { MEMBERS, TEAM_MEMBER } from './members.ts';
import type { Person } from './people.ts';
import { calls, say } from './say.ts';
import type { Written } from './talk.ts';
import { react } from './writingRequests.ts';

const ANSWERS = [
  'Good question! I would just try it on a quiet evening first.',
  'Ha, I was about to write the same.',
  'Yes! It works best when you tell your viewers before.',
  'Not yet, but now I want to.',
  'Let me check tonight, I will tell you tomorrow.',
  'That made my day.',
];
/** The team's, to a question in the help channel. */
const ADVICE = [
  'Close the game and open it again, that brings most things back. Still there? Open a ticket, and we will look into it.',
  'Does it happen in every game, or in one alone? With that we can find it.',
  'That depends on your scene. Which game is running, and what did you change last?',
];
const SMALL_TALK = [
  'Back from a break. Did I miss anything?',
  'Chat just voted me into a hat. It suits me.',
  'Somebody sent the first gift of the evening within ten seconds. New record.',
  'Who else moves the camera more often than the furniture?',
  'Going live in a minute, wish me luck!',
  'My like goal fell while I was still saying hello.',
];
const HEARTS = ['like', 'love', 'haha', 'fire'];

const ANSWER_AFTER_MS = 1_800;
const TYPE_AFTER_MS = 500;
const REACT_AFTER_MS = 2_500;
const SMALL_TALK_MS = 45_000;

/** Members answer who speaks to them, like what is written, and talk among themselves while somebody reads. */
export function liveInCommunity(hall: Hall) {
  const chance = seededRandom(hall.ground.seed ?? 1);
  const waits = new Set<NodeJS.Timeout>();
  // Each timer leaves the set before its work runs, so `waits` holds only those still pending.
  const after = (ms: number, run: () => void) => {
    const wait = setTimeout(() => {
      waits.delete(wait);
      run();
    }, ms);
    waits.add(wait);
  };
  const type = (member: Person, channel: ChannelId) =>
    hall.tell(PLACES.channel(channel), 'chat:typing', { channel, userId: member.id, name: member.name });
  const answer = (member: Person, { channel, id }: Written) => {
    after(TYPE_AFTER_MS, () => type(member, channel));
    // The message is looked up again, because it may be gone after 1.8 seconds.
    after(ANSWER_AFTER_MS, () => {
      if (hall.talk.find(id))
        say(hall, member, {
          channel,
          body: chance.pick(member === TEAM_MEMBER ? ADVICE : ANSWERS),
          replyTo: id,
        });
    });
  };

  const smallTalk = setInterval(() => {
    // `general` stands in the list twice, which gives it twice the weight of `lounge`.
    const channel = (['general', 'lounge', 'general', 'collabs'] as const)[chance.whole(0, 3)] ?? 'general';
    const isRead = hall.idsIn(PLACES.everybody).length > 0;
    // Picked before the check for readers, so a tick uses up this draw even when nobody is
    // connected.
    const member = chance.pick(MEMBERS.filter((each) => each !== TEAM_MEMBER));
    if (!isRead) return;
    type(member, channel);
    after(ANSWER_AFTER_MS, () => say(hall, member, { channel, body: chance.pick(SMALL_TALK) }));
  }, SMALL_TALK_MS);

  hall.listeners.add((message) => {
    const answered = message.replyTo === undefined ? undefined : hall.talk.find(message.replyTo)?.userId;
    // A member who is both replied to and named is still listed once, while two named members both
    // answer. `answered` is undefined if the quoted message is gone, and then matches no id.
    const called = MEMBERS.filter(({ id, name }) => id === answered || calls(message.body, name));
    for (const member of called) answer(member, message);
    const isQuestion = message.channel === 'help' && message.body.includes('?');
    if (called.length === 0 && isQuestion) answer(TEAM_MEMBER, message);
    // The first member addressed always reacts. Otherwise somebody does for about half of the
    // messages, even when the team answers a help question, since `called` is empty then.
    const fan = called[0] ?? (chance.next() < 0.5 ? chance.pick(MEMBERS) : undefined);
    if (fan) {
      after(REACT_AFTER_MS, () => {
        const still = hall.talk.find(message.id);
        if (still) react(hall, fan.id, still, chance.pick(HEARTS), true);
      });
    }
  });

  return {
    close(): void {
      clearInterval(smallTalk);
      for (const wait of waits) clearTimeout(wait);
    },
  };
}
