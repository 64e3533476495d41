/*
 * All that launchers can ask of the community, one line a file: a function from the `Hall` to its requests by their
 * names. Git keeps the lines that two branches add.
 */

export { boardRequests } from './boardRequests.ts';
export { channelRequests } from './channelRequests.ts';
export { moderationRequests } from './moderationRequests.ts';
export { ticketRequests } from './ticketRequests.ts';
export { writingRequests } from './writingRequests.ts';
