// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openDialogCount } from '../ui/useDialogKeysAndFocus.ts';
import { useIsDialogsTurn } from './useIsDialogsTurn.ts';

const TestDialog = ({ name, has: hasContent }: { name: string; has: boolean }) =>
  useIsDialogsTurn(hasContent) && name;

const container = document.createElement('div');
const root = createRoot(container);

beforeEach(() => void vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));
afterEach(() => act(() => root.render(null)));

test('dialogs that open by themselves wait until no other dialog is open', () => {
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

test('dialogs that open by themselves wait until the streamer has stopped typing or scrolling with a key', () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input>';
  const field = document.querySelector('input');
  field?.focus();
  const type = () => field?.dispatchEvent(new Event('input', { bubbles: true }));
  type();
  act(() => root.render(<TestDialog name="recap" has />));
  for (let second = 0; second < 15; second += 5) {
    act(() => void vi.advanceTimersByTime(5000));
    type();
  }
  expect(container.textContent).toBe('');
  field?.blur();
  act(() => void vi.advanceTimersByTime(1000));
  expect(container.textContent).toBe('recap');

  act(() => root.render(null));
  // Space scrolls the page. In the dialog, it would press a button.
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true }));
  act(() => root.render(<TestDialog name="recap" has />));
  expect(container.textContent).toBe('');
  act(() => void vi.advanceTimersByTime(1000));
  expect(container.textContent).toBe('recap');
  vi.useRealTimers();
});
