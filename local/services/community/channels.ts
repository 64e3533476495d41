/** The channels in the launcher's order. The launcher translates their names and topics. */
export const CHANNELS = [
  { id: 'announcements', name: 'Announcements', icon: 'megaphone', group: 'info', readOnly: true },
  { id: 'general', name: 'General', icon: 'community', group: 'chat' },
  { id: 'going-live', name: 'Going live', icon: 'signal', group: 'chat' },
  { id: 'help', name: 'Help', icon: 'lifebuoy', group: 'chat' },
  { id: 'showcase', name: 'Showcase', icon: 'sparkles', group: 'chat' },
  { id: 'collabs', name: 'Collabs', icon: 'users', group: 'chat' },
  { id: 'lounge', name: 'Lounge', icon: 'community', group: 'chat' },
  { id: 'suggestions', name: 'Suggestions', icon: 'lightbulb', group: 'feedback', kind: 'forum' },
] as const;

export type ChannelId = Exclude<(typeof CHANNELS)[number]['id'], 'suggestions'>;

/** All channels except the suggestions board. */
export const CHAT_CHANNELS = CHANNELS.filter(({ id }) => id !== 'suggestions') as readonly {
  id: ChannelId;
  readOnly?: boolean;
}[];
