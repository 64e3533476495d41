// @vitest-environment happy-dom
import { act, useRef } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useFocusReturn } from './useFocusReturn.ts';

function Dialog() {
  const dialog = useRef<HTMLDivElement>(null);
  useFocusReturn(dialog);
  return (
    <div ref={dialog}>
      <input />
    </div>
  );
}

/** Deleted before the dialog closes, or with the picture after it. */
test.each(['before', 'after'])(
  'the focus goes on at the beginning of the page if what opened the dialog is gone %s it',
  async (when) => {
    vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
    document.body.innerHTML =
      '<button>Minimize</button><main tabindex="-1"><button>Delete</button></main><section></section>';
    const [opener, main, place] = ['main button', 'main', 'section'].map((name) =>
      document.querySelector(name),
    );
    const root = createRoot(place as HTMLElement);
    (opener as HTMLElement).focus();
    act(() => root.render(<Dialog />));
    document.querySelector('input')?.focus();
    if (when === 'before') opener?.remove();
    act(() => root.render(null));
    await Promise.resolve();
    expect(document.activeElement).toBe(when === 'before' ? main : opener);
    opener?.remove();
    await new Promise(requestAnimationFrame);
    expect(document.activeElement).toBe(main);
  },
);
