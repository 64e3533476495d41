/*
 * Writes the user count and, if sent, the list of people from presence events into the shared chat
 * state, by channel.
 */
import { asRecord } from '../../../../shared/fields.ts';
import type { ChatContext } from './chatState.ts';
import { clipField, parsePresencePerson } from './chatProtocol.ts';

/** Keeps track of who is in each channel. */
export const createChatPresence = ({ state, isOnline }: ChatContext) => ({
  events: {
    'chat:presence'(raw: unknown) {
      const { channel: rawChannel, count, people: rawPeople } = asRecord(raw);
      const channel = clipField(rawChannel, 60);
      if (!isOnline() || channel === '' || typeof count !== 'number' || !Number.isFinite(count)) return;
      const { presence, people } = state.get();
      // Null keeps the channel's earlier list, while an empty array clears it. Invalid entries are
      // dropped first, so they don't use up the 50 places.
      const listedPeople = Array.isArray(rawPeople)
        ? rawPeople.flatMap((entry) => parsePresencePerson(entry) ?? []).slice(0, 50)
        : null;
      // A count of 3.7 is stored as 3, and -2 as 0.
      state.change({
        presence: { ...presence, [channel]: Math.max(0, Math.floor(count)) },
        ...(listedPeople && { people: { ...people, [channel]: listedPeople } }),
      });
    },
  },
});
