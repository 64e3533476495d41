// @vitest-environment happy-dom
import { act, useRef } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { useRestoreFocus } from './useRestoreFocus.ts';

function Dialog() {
  const dialog = useRef<HTMLDivElement>(null);
  useRestoreFocus(dialog);
  return (
    <div ref={dialog}>
      <input />
    </div>
  );
}

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));

/** Opens a dialog from a button in the page, and moves the focus into the dialog. */
function openDialog(html: string) {
  document.body.innerHTML = `<button>Minimize</button>${html}<section></section>`;
  const opener = document.querySelector<HTMLElement>('main button');
  const root = createRoot(document.querySelector('section') as HTMLElement);
  opener?.focus();
  act(() => root.render(<Dialog />));
  document.querySelector('input')?.focus();
  return { opener, close: () => act(() => root.render(null)) };
}

/** The button is deleted before the dialog closes, or in the next frame. */
test.each(['before', 'after'])(
  'the focus moves to the main area if the button that opened the dialog is removed %s the dialog closes',
  async (removal) => {
    const { opener, close } = openDialog('<main tabindex="-1"><button>Delete</button></main>');
    const main = document.querySelector('main');
    if (removal === 'before') opener?.remove();
    close();
    await Promise.resolve();
    expect(document.activeElement).toBe(removal === 'before' ? main : opener);
    opener?.remove();
    await new Promise(requestAnimationFrame);
    expect(document.activeElement).toBe(main);
  },
);

test('the focus returns to a chat message if its button is gone', async () => {
  const { opener, close } = openDialog(
    '<main tabindex="-1"><article tabindex="-1"><button>Report message</button></article></main>',
  );
  opener?.remove();
  close();
  await Promise.resolve();
  expect(document.activeElement).toBe(document.querySelector('article'));
});
