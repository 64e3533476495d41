import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { IconButton } from '../../../ui/IconButton.tsx';

interface RestoreButtonProps {
  /** What is restored. */
  title: string;
  /** There is something to restore. */
  isNeeded: boolean;
  onClick: () => void;
}

/** Its room is always kept: it comes with the first press on the control beside it. */
export function RestoreButton({ title, isNeeded, onClick }: RestoreButtonProps) {
  const t = useTranslator();
  return (
    <IconButton
      icon="undo"
      label={t('actions.panel.reset')}
      title={title}
      onClick={onClick}
      className={classes(!isNeeded && 'invisible')}
    />
  );
}
