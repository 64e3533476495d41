import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { IconButton } from '../../../ui/IconButton.tsx';

interface RestoreDefaultsButtonProps {
  /** The tooltip, which says what is restored. */
  title: string;
  /** Whether the action has been changed. Otherwise the button is invisible. */
  hasChanges: boolean;
  onClick: () => void;
}

/**
 * Restores the defaults of an action. An invisible button still takes up its space: otherwise the control
 * beside it would move when the streamer clicks there for the first time.
 */
export function RestoreDefaultsButton({ title, hasChanges, onClick }: RestoreDefaultsButtonProps) {
  const t = useTranslator();
  return (
    <IconButton
      icon="undo"
      label={t('actions.panel.reset')}
      title={title}
      onClick={onClick}
      className={classes(!hasChanges && 'invisible')}
    />
  );
}
