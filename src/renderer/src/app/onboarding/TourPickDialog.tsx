/*
 * Asks for a game and starts a repeated setup tour with it. The open state lives in a store in
 * setupTour.ts, so other code can open the dialog, while the clicked game is local state that is
 * lost when the dialog closes. Confirming closes the dialog, saves the new tour and then opens the
 * game's page.
 */
import { useState } from 'react';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { useValueFrozenDuringInteraction } from '../useValueFrozenDuringInteraction.ts';
import { GameGridPicker } from './GameGridPicker.tsx';
import { openGameInStore } from './openGameInStore.ts';
import { setTourGamePickerOpen, startSetupTour, useIsTourGamePickerOpen } from './setupTour.ts';
import { useTourGames } from './tourGames.ts';

const close = () => setTourGamePickerOpen(false);

/** Lets the streamer select a game for a new setup tour. */
export const TourPickDialog = () => useIsTourGamePickerOpen() && <OpenDialog />;

function OpenDialog() {
  const t = useTranslator();
  const games = useValueFrozenDuringInteraction(useTourGames());
  const [clickedId, setClickedId] = useState<string>();
  // Derived on each render, so the selection stays within the list. With games a and b and a click
  // on b, this is b; if b leaves the list, it is a. An empty list gives undefined, which disables
  // the start button.
  const selectedId = (games.find(({ id }) => id === clickedId) ?? games[0])?.id;
  const start = () => {
    if (!selectedId) return;
    close();
    // With replay, steps done before this tour don't count.
    startSetupTour(selectedId, { replay: true });
    openGameInStore(selectedId);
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
          <Button variant="primary" disabled={!selectedId} onClick={start}>
            {t('onboarding.tourPick.start')}
          </Button>
        </>
      }
    >
      <div className="p-5">
        <GameGridPicker games={games} value={selectedId} onChange={setClickedId} />
      </div>
    </Modal>
  );
}
