import type { TicketCategory } from '../../../data/community/tickets.ts';
import type { IconName } from '../../../icons/Icon.tsx';
import { IconTile } from '../../../ui/IconTile.tsx';

const ICONS: Readonly<Record<TicketCategory, IconName>> = {
  bug: 'bug',
  account: 'users',
  billing: 'creditCard',
  game: 'play',
  other: 'info',
};

export const TicketCategoryIcon = ({ category }: { category: TicketCategory }) => (
  <IconTile icon={ICONS[category]} />
);
