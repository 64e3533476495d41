import { openPlayground, usePlaygroundButtonState } from '../../app/launchGame.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';

/** Opens the Playground, where streamers build games. Installs or updates it first, if necessary. */
export function PlaygroundButton() {
  const t = useTranslator();
  const state = usePlaygroundButtonState() ?? 'down';
  return (
    <Button
      variant="primary"
      icon={state === 'get' || state === 'update' ? 'download' : 'play'}
      disabled={state === 'opening' || state === 'running'}
      title={state === 'down' ? t('community.playground.down') : undefined}
      onClick={openPlayground}
    >
      {t(state === 'down' ? 'community.playground.open' : `community.playground.${state}`)}
    </Button>
  );
}
