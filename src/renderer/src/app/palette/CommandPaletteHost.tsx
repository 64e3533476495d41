import { useEffect } from 'react';
import { CommandPalette } from './CommandPalette.tsx';
import { closePalette, openPalette, usePaletteOpen } from './paletteState.ts';
import { usePaletteCommands } from './usePaletteCommands.ts';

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

const OpenPalette = () => <CommandPalette commands={usePaletteCommands()} onClose={closePalette} />;
