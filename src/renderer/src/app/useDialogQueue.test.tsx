// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { openDialogs } from '../ui/useDialogKeys.ts';
import { useTurn } from './useTurn.ts';

const News = ({ name, has }: { name: string; has: boolean }) => useTurn(has) && name;

test('dialogs that open by themselves come one after the other, and never over one that is open', () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const drawn = document.createElement('div');
  const root = createRoot(drawn);
  const show = (recap: boolean, result: boolean) => {
    act(() =>
      root.render(
        <>
          <News name="recap" has={recap} />
          <News name="result" has={result} />
        </>,
      ),
    );
    return drawn.textContent;
  };
  act(() => openDialogs.set(1));
  expect(show(false, true)).toBe('');
  act(() => openDialogs.set(0));
  expect(show(true, true)).toBe('result');
  // Its own dialog is one that is open.
  act(() => openDialogs.set(1));
  expect(show(true, true)).toBe('result');
  act(() => openDialogs.set(0));
  expect(show(true, false)).toBe('recap');
  expect(show(false, false)).toBe('');
});
