import { useState } from 'react';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { GameGridPicker } from './GameGridPicker.tsx';
import { openStoreGame } from './openStoreGame.ts';
import { setTourPicking, startSetupTour, useIsTourPicking } from './setupTour.ts';
import { useTourGames } from './tourGames.ts';

const close = () => setTourPicking(false);

/** Begins a setup tour with the game that it shall be about. */
export const TourPickDialog = () => useIsTourPicking() && <OpenDialog />;

function OpenDialog() {
  const t = useTranslator();
  const games = useTourGames();
  const [clicked, click] = useState<string>();
  const chosen = (games.find(({ id }) => id === clicked) ?? games[0])?.id;
  const start = () => {
    if (!chosen) return;
    close();
    startSetupTour(chosen, { replay: true });
    openStoreGame(chosen);
  };
  return (
    <Modal
      open
      onClose={close}
      title={t('onboarding.tourPick.title')}
      subtitle={t('onboarding.tourPick.body')}
      icon="rows"
      maxWidth="max-w-3xl"
      footer={
        <>
          <Button variant="ghost" onClick={close}>
            {t('onboarding.tourPick.cancel')}
          </Button>
          <Button variant="primary" disabled={!chosen} onClick={start}>
            {t('onboarding.tourPick.start')}
          </Button>
        </>
      }
    >
      <div className="p-5">
        <GameGridPicker games={games} value={chosen} onChange={click} />
      </div>
    </Modal>
  );
}
