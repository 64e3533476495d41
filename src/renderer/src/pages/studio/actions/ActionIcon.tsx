import { iconAnimFor } from '../../../../../shared/actions/builtInActions.ts';
import { ActionIconArt } from '../../../icons/actions/ActionIconArt.tsx';
import { classes } from '../../../ui/classes.ts';
import { IconTile } from '../../../ui/IconTile.tsx';

interface ActionIconProps {
  gameId: string;
  /** The animation that the game plays for the action. Undefined for a plain lightning bolt as the icon. */
  animationId?: string;
  isActive?: boolean;
}

export const ActionIcon = ({ gameId, animationId, isActive = false }: ActionIconProps) => (
  <IconTile
    icon={animationId === undefined ? 'bolt' : undefined}
    className={classes('size-9! transition-colors', isActive && 'border-white/50! bg-white/15!')}
  >
    {animationId !== undefined && <ActionIconArt anim={iconAnimFor(gameId, animationId)} />}
  </IconTile>
);
