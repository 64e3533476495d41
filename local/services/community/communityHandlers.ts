/**
 * The handlers for all requests that launchers can send to the community, one file in each line. Each
 * function receives the `CommunityContext` and returns request handlers.
 */

export { createSuggestionHandlers } from './suggestionHandlers.ts';
export { createChannelHandlers } from './channelHandlers.ts';
export { createModerationHandlers } from './moderationHandlers.ts';
export { createTicketHandlers } from './ticketHandlers.ts';
export { createMessageHandlers } from './messageHandlers.ts';
