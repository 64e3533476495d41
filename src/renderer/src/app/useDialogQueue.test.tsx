// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { openDialogCount } from '../ui/useDialogKeysAndFocus.ts';
import { useIsDialogsTurn } from './useIsDialogsTurn.ts';

const TestDialog = ({ name, has: hasContent }: { name: string; has: boolean }) =>
  useIsDialogsTurn(hasContent) && name;

test('dialogs that open by themselves wait until no other dialog is open', () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const container = document.createElement('div');
  const root = createRoot(container);
  const show = (recap: boolean, result: boolean) => {
    act(() =>
      root.render(
        <>
          <TestDialog name="recap" has={recap} />
          <TestDialog name="result" has={result} />
        </>,
      ),
    );
    return container.textContent;
  };
  act(() => openDialogCount.set(1));
  expect(show(false, true)).toBe('');
  act(() => openDialogCount.set(0));
  expect(show(true, true)).toBe('result');
  // The dialog that is shown counts as open, too.
  act(() => openDialogCount.set(1));
  expect(show(true, true)).toBe('result');
  act(() => openDialogCount.set(0));
  expect(show(true, false)).toBe('recap');
  expect(show(false, false)).toBe('');
});
