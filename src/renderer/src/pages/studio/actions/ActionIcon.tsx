import { IconTile } from '../../../ui/IconTile.tsx';
import { classes } from '../../../ui/classes.ts';

/** The face of an action. */
export const ActionIcon = ({ isActive = false }: { isActive?: boolean }) => (
  <IconTile
    icon="bolt"
    className={classes('size-9!', isActive && 'border-white/50! bg-white/15! text-white!')}
  />
);
