import { useTranslator } from '../../../i18n/index.ts';
import { Select } from '../../../ui/Select.tsx';
import { studioGameLabel, useGameOptionsForWidgets } from '../studioGames.ts';
import { LabeledControl } from './LabeledControl.tsx';
import { useEditedWidget } from './editedWidget.ts';

interface GameFieldProps {
  /** The setting that holds the game's id. */
  param: string;
  /** The game that is used if the setting is missing. */
  defaultGameId?: string;
  label: string;
  /** The label of the option that chooses no game. */
  noneLabel: string;
  /** Returns the text below the select. `game` is the name of the chosen game, or null. */
  getHint: (game: string | null) => string;
}

/** A select for the game whose actions the widget shows or fires. */
export function GameField({ param, defaultGameId = '', label, noneLabel, getHint }: GameFieldProps) {
  const t = useTranslator();
  const gameOptions = useGameOptionsForWidgets(t.locale);
  const { params, changeParams } = useEditedWidget();
  const gameId = params.getText(param, defaultGameId);
  const isListed = gameId === '' || gameOptions.some(({ value }) => value === gameId);
  return (
    <LabeledControl label={label} hint={getHint(gameId === '' ? null : studioGameLabel(gameId))}>
      <Select
        label={label}
        value={gameId}
        onChange={(value) => value !== gameId && changeParams({ [param]: value })}
        options={[
          { value: '', label: noneLabel },
          ...gameOptions,
          // The widget's game may no longer be available. Keep it as an option, so that the select can show
          // it.
          ...(isListed ? [] : [{ value: gameId, label: studioGameLabel(gameId) }]),
        ]}
      />
    </LabeledControl>
  );
}
