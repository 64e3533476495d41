import { useEffect, useMemo } from 'react';
import { useStoreGames } from '../../data/games/gameList.ts';
import { useGameShelf } from '../../data/games/gameShelf.ts';
import { useTranslator } from '../../i18n/index.ts';
import { CommandPalette } from './CommandPalette.tsx';
import { buildPaletteCommands } from './paletteCommands.ts';
import { closePalette, openPalette, usePaletteOpen } from './paletteState.ts';

/** Opens the palette from anywhere by Ctrl+K or Cmd+K; each time anew. */
export function CommandPaletteHost() {
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      if (!(event.ctrlKey || event.metaKey) || event.key.toLowerCase() !== 'k') return;
      event.preventDefault();
      openPalette();
    };
    window.addEventListener('keydown', press);
    return () => {
      window.removeEventListener('keydown', press);
      closePalette();
    };
  }, []);
  return usePaletteOpen() && <OpenPalette />;
}

function OpenPalette() {
  const t = useTranslator();
  const games = useStoreGames();
  const installed = useGameShelf((shelf) => shelf.installed);
  const commands = useMemo(() => buildPaletteCommands(t, { games, installed }), [t, games, installed]);
  return <CommandPalette commands={commands} onClose={closePalette} />;
}
