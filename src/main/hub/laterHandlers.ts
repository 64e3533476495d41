import type { Handlers } from './handlers.ts';
import { refusalOf } from './refusals.ts';

/** The channels whose concerns are still to be built. Whoever builds a concern takes its channels out of here. */
const LATER = [
  // Co-host, community and coaching
  'puddle:get',
  'puddle:set',
  'puddle:window',
  'puddle:page-alive',
  'puddle:test',
  'puddle:rehearse',
  'puddle:test-cancel',
  'host:hello',
  'host:done',
  'coach:answer',
  'coach:set-cues',
] as const satisfies readonly (keyof Handlers)[];

type LaterChannel = (typeof LATER)[number];

/** They answer what they would answer to an invalid request. */
export const laterHandlers = Object.fromEntries(
  LATER.map((channel) => [channel, () => refusalOf(channel)]),
) as unknown as Pick<Handlers, LaterChannel>;

/** Every handler there is. A channel that is neither built nor still to come does not compile, nor one that is both. */
export const withLaterHandlers = (
  built: Omit<Handlers, LaterChannel> & { [C in LaterChannel]?: never },
): Handlers => ({ ...built, ...laterHandlers });
