import { iconAnimFor } from '../../../../../shared/actions/builtInActions.ts';
import { ActionIconArt } from '../../../icons/actions/ActionIconArt.tsx';
import { classes } from '../../../ui/classes.ts';
import { IconTile } from '../../../ui/IconTile.tsx';

interface ActionIconProps {
  gameId: string;
  /** The animation that the game plays for the action. Undefined for a plain lightning bolt as the icon. */
  anim?: string;
  isActive?: boolean;
}

export const ActionIcon = ({ gameId, anim, isActive = false }: ActionIconProps) => (
  <IconTile
    icon={anim === undefined ? 'bolt' : undefined}
    className={classes('size-9! transition-colors', isActive && 'border-white/50! bg-white/15!')}
  >
    {anim !== undefined && <ActionIconArt anim={iconAnimFor(gameId, anim)} />}
  </IconTile>
);
