// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useTurn } from './useTurn.ts';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

const Dialog = ({ name, hasNews }: { name: string; hasNews: boolean }) => useTurn(hasNews) && name;

test('dialogs that open by themselves come one after the other', () => {
  const host = document.createElement('div');
  const root = createRoot(host);
  const show = (welcome: boolean, recap: boolean, league: boolean) => {
    act(() =>
      root.render(
        <>
          <Dialog name="welcome" hasNews={welcome} />
          <Dialog name="recap" hasNews={recap} />
          <Dialog name="league" hasNews={league} />
        </>,
      ),
    );
    return host.textContent;
  };
  expect(show(false, true, false)).toBe('recap');
  expect(show(true, true, true)).toBe('recap');
  expect(show(true, false, true)).toBe('welcome');
  expect(show(false, false, true)).toBe('league');
  expect(show(false, false, false)).toBe('');
});
