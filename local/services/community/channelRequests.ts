import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import { CHAT_CHANNELS, type ChannelId } from './channels.ts';
import { drawSmallScene } from '../playground/blockScene.ts';
import { type Asker, type Hall, PLACES, refuse, type Requests } from './hall.ts';
import { MEMBERS } from './members.ts';
import { calls } from './say.ts';
import { PAGE, type Written } from './talk.ts';

const MOST_UNREAD = 200;
const MOST_PEOPLE = 50;

export const channelOf = (raw: unknown): ChannelId | undefined =>
  CHAT_CHANNELS.find(({ id }) => id === raw)?.id;

/** Members sit in some of the channels, the same ones every day. */
const membersIn = (channel: ChannelId) =>
  MEMBERS.filter((_, at) => (at * 7 + channel.length) % 3 !== 0 || channel === 'general');

export function tellPresence({ idsIn, people, tell }: Hall, channel: ChannelId): void {
  const here = idsIn(PLACES.channel(channel)).flatMap((id) => people.find(id) ?? []);
  const all = [...here, ...membersIn(channel)];
  tell(PLACES.channel(channel), 'chat:presence', {
    channel,
    count: all.length,
    people: all.slice(0, MOST_PEOPLE),
  });
}

export function leaveChannel(hall: Hall, { socket }: Pick<Asker, 'socket'>): void {
  const channel = channelOf(socket.data.channel);
  socket.data.channel = null;
  if (!channel) return;
  void socket.leave(PLACES.channel(channel));
  tellPresence(hall, channel);
}

/** Going into a channel, reading it, and what is unread in the others. */
export function channelRequests(hall: Hall): Requests {
  const { talk, people, ground } = hall;
  const pageOf = (messages: readonly Written[], reader: string) =>
    messages.slice(-PAGE).map((message) => talk.told(message, people, reader));

  return {
    'chat:join'(asker, payload) {
      const channel = channelOf(payload.channel);
      if (!channel) return refuse('not-found');
      leaveChannel(hall, asker);
      asker.socket.data.channel = channel;
      void asker.socket.join(PLACES.channel(channel));
      // The answer first, then who is there.
      setImmediate(() => tellPresence(hall, channel));
      const messages = talk.inChannel(channel);
      return { messages: pageOf(messages, asker.id), hasMore: messages.length > PAGE };
    },
    'chat:leave'(asker) {
      leaveChannel(hall, asker);
      return {};
    },
    'chat:history'(asker, payload) {
      const channel = channelOf(payload.channel);
      if (!channel) return refuse('not-found');
      const before = Number(asText(payload.before));
      return {
        messages: pageOf(
          talk.inChannel(channel).filter(({ id }) => id < before),
          asker.id,
        ),
      };
    },
    'chat:unread'(asker, payload) {
      const since = Object.entries(fieldsOf(payload.since)).flatMap(([name, mark]) => {
        const channel = channelOf(name);
        if (!channel) return [];
        const isAnswer = ({ replyTo }: Written) =>
          replyTo !== undefined && talk.find(replyTo)?.userId === asker.id;
        const news = talk
          .inChannel(channel)
          .filter(({ id, userId }) => id > Number(asText(mark)) && userId !== asker.id);
        const messages = news.slice(-MOST_UNREAD).map((message) => ({
          id: String(message.id),
          userId: message.userId,
          mention: isAnswer(message) || calls(message.body, asker.name),
        }));
        return [[channel, { messages, more: news.length > MOST_UNREAD }] as const];
      });
      return { channels: Object.fromEntries(since) };
    },
    'chat:typing'(asker) {
      const channel = channelOf(asker.socket.data.channel);
      if (channel && !hall.bans.of(asker.id)) {
        const typing = { channel, userId: asker.id, name: asker.name };
        hall.tell(PLACES.channel(channel), 'chat:typing', typing);
      }
      return {};
    },
    'chat:gameCard'(_, payload) {
      const game = ground.publishedGames.get(asText(payload.id));
      if (!game) return refuse('not-found');
      const { seed, title, author, likes, plays } = game;
      return { title, author, likes, plays, thumb: drawSmallScene(seed) };
    },
    'chat:auth'(_, payload) {
      return ground.accounts.check(asText(payload.token)).ok ? {} : refuse('auth');
    },
  };
}
