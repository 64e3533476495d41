import { useTranslator } from '../../../i18n/index.ts';
import { studioGameLabel } from '../studioGames.ts';
import type { StudioPage } from '../studioPages.ts';
import { useRunningGameId } from '../studioNavigation.ts';
import { ACTIONS_ACCENT } from './accent.ts';
import { ActionsPage } from './ActionsPage.tsx';

export const studioPage: StudioPage = {
  id: 'actions',
  icon: 'bolt',
  accent: ACTIONS_ACCENT,
  Page: ActionsPage,
  Subtitle,
};

function Subtitle() {
  const t = useTranslator();
  const gameId = useRunningGameId();
  return gameId === null
    ? t('studio.nav.noGameRunning')
    : t('studio.actions.subtitleFollowing', { game: studioGameLabel(gameId) });
}
