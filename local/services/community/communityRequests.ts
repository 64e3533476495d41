/**
 * All requests that launchers can send to the community, one file a line. Each function receives the
 * `CommunityContext` and returns request handlers.
 */

export { createBoardRequests } from './boardRequests.ts';
export { createChannelRequests } from './channelRequests.ts';
export { createModerationRequests } from './moderationRequests.ts';
export { createTicketRequests } from './ticketRequests.ts';
export { createWritingRequests } from './writingRequests.ts';
