/*
 * Drives the simulated members with timers, from two sources: a listener for messages and an
 * interval for small talk. Both show a typing notice first and post later through postMessage,
 * like any other message. Between the two moments a message can disappear, so replies and
 * reactions look it up again before they act. All picks come from one seeded generator.
 */
import { createSeededRandom } from '../../room/random.ts';
import type { ChannelId } from './channels.ts';
import { type CommunityContext, SOCKET_ROOMS } from './communityContext.ts';
import { SIMULATED_MEMBERS, TEAM_MEMBER } from './members.ts';
import type { Person } from './peopleDirectory.ts';
import { mentionsName, postMessage } from './postMessage.ts';
import type { ChatMessage } from './chatLog.ts';
import { setReaction } from './messageHandlers.ts';

const MEMBER_REPLIES = [
  'Good question! I would just try it on a quiet evening first.',
  'Ha, I was about to write the same.',
  'Yes! It works best when you tell your viewers before.',
  'Not yet, but now I want to.',
  'Let me check tonight, I will tell you tomorrow.',
  'That made my day.',
];
/** Replies of the team member to questions in the help channel. */
const TEAM_REPLIES = [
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
const REACTIONS = ['like', 'love', 'haha', 'fire'];

/**
 * The reply, typing and reaction delays for a message all start when it arrives: typing shows
 * after 500 ms, the reply comes at 1800 ms and the reaction at 2500 ms.
 */
const REPLY_DELAY_MS = 1_800;
const TYPING_DELAY_MS = 500;
const REACTION_DELAY_MS = 2_500;
const SMALL_TALK_INTERVAL_MS = 45_000;

/**
 * Lets the simulated members reply to messages, react to them, and chat among themselves while somebody is
 * connected.
 */
export function simulateMembers(community: CommunityContext) {
  // The same seed gives the same sequence of picks, as long as the draws happen in the same order.
  const random = createSeededRandom(community.serviceContext.seed ?? 1);
  const timers = new Set<NodeJS.Timeout>();
  // Like setTimeout, but keeps track of the timer until it fires, so that close can cancel those
  // still waiting.
  const schedule = (ms: number, callback: () => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      callback();
    }, ms);
    timers.add(timer);
  };
  const showTyping = (member: Person, channel: ChannelId) =>
    community.send(SOCKET_ROOMS.channel(channel), 'chat:typing', {
      channel,
      userId: member.id,
      name: member.name,
    });
  const scheduleReply = (member: Person, { channel, id }: ChatMessage) => {
    schedule(TYPING_DELAY_MS, () => showTyping(member, channel));
    schedule(REPLY_DELAY_MS, () => {
      // No reply is posted if the message was deleted during the delay.
      if (community.chatLog.findMessage(id))
        postMessage(community, member, {
          channel,
          body: random.pick(member === TEAM_MEMBER ? TEAM_REPLIES : MEMBER_REPLIES),
          replyTo: id,
        });
    });
  };

  const smallTalkTimer = setInterval(() => {
    // 'general' is listed twice to make it come up more often than the other two.
    const channel = (['general', 'lounge', 'general', 'collabs'] as const)[random.integer(0, 3)] ?? 'general';
    const hasReaders = community.listPeopleIn(SOCKET_ROOMS.everybody).length > 0;
    const member = random.pick(SIMULATED_MEMBERS.filter((candidate) => candidate !== TEAM_MEMBER));
    // Checked after the channel and member were drawn, so a tick without readers uses up random
    // picks too.
    if (!hasReaders) return;
    showTyping(member, channel);
    schedule(REPLY_DELAY_MS, () =>
      postMessage(community, member, { channel, body: random.pick(SMALL_TALK) }),
    );
  }, SMALL_TALK_INTERVAL_MS);

  // A member is addressed by a mention or by a reply to one of their messages. Several can be
  // addressed at once, and each of them replies.
  community.messageListeners.add((message) => {
    const repliedAuthorId =
      message.replyTo === undefined ? undefined : community.chatLog.findMessage(message.replyTo)?.userId;
    const addressedMembers = SIMULATED_MEMBERS.filter(
      ({ id, name }) => id === repliedAuthorId || mentionsName(message.body, name),
    );
    for (const member of addressedMembers) scheduleReply(member, message);
    const isQuestion = message.channel === 'help' && message.body.includes('?');
    // The team member steps in only for a question in the help channel that addresses nobody.
    if (addressedMembers.length === 0 && isQuestion) scheduleReply(TEAM_MEMBER, message);
    // The first addressed member always reacts. Otherwise a draw below 0.5 lets a random member
    // react.
    const reactingMember =
      addressedMembers[0] ?? (random.next() < 0.5 ? random.pick(SIMULATED_MEMBERS) : undefined);
    if (reactingMember) {
      schedule(REACTION_DELAY_MS, () => {
        // Fetched anew, because the message may be gone after 2.5 seconds.
        const currentMessage = community.chatLog.findMessage(message.id);
        if (currentMessage)
          setReaction(community, reactingMember.id, currentMessage, random.pick(REACTIONS), true);
      });
    }
  });

  return {
    close(): void {
      clearInterval(smallTalkTimer);
      for (const timer of timers) clearTimeout(timer);
    },
  };
}
